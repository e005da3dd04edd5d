// The rules of the shared parts hold for this engine as well.
import './useCafmProfile.testing';
import '~/drawing-core/editor/Magnito.test';
import '~/drawing-core/editor/Tooltip.test';
import '~/drawing-core/elements/CrossingHelper.test';
import '~/drawing-core/elements/LayerManager.test';
import '~/drawing-core/engine/PublicApi.test';
import '~/drawing-core/input/PointerInput.test';
import '~/drawing-core/scenarios/ScenarioControl.test';
import '~/drawing-core/tools/ToolRegistry.test';
