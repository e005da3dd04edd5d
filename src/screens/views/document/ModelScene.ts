import {
  AmbientLight,
  AxesHelper,
  Box3,
  BufferAttribute,
  BufferGeometry,
  Color,
  DirectionalLight,
  DoubleSide,
  GridHelper,
  Group,
  Mesh,
  MeshLambertMaterial,
  PerspectiveCamera,
  Scene,
  Sphere,
  SRGBColorSpace,
  WebGLRenderer,
} from 'three';
import { OrbitControls } from 'three/examples/jsm/controls/OrbitControls.js';
import { GREY_COLOR_HUES } from '~/components/theme/colors/GREY_COLOR_HUES';
import type { IfcMesh } from './IfcMesh';

const FIELD_OF_VIEW = 45;
/** From where the model is first seen: from the front, somewhat above. */
const VIEW_DIRECTION = [1, 0.7, 1.2] as const;
const GRID_LINES = 20;

function toMesh({ color, positions, normals, indices }: IfcMesh): Mesh {
  const [red, green, blue, opacity] = color;
  const geometry = new BufferGeometry();
  geometry.setAttribute('position', new BufferAttribute(positions, 3));
  geometry.setAttribute('normal', new BufferAttribute(normals, 3));
  geometry.setIndex(new BufferAttribute(indices, 1));
  const material = new MeshLambertMaterial({
    color: new Color().setRGB(red, green, blue, SRGBColorSpace),
    opacity,
    transparent: opacity < 1,
    side: DoubleSide,
  });
  return new Mesh(geometry, material);
}

/** A building model with its axes and a grid, which the user turns, moves and zooms. Drawn only after changes. */
export class ModelScene {
  private readonly scene = new Scene();
  private readonly camera = new PerspectiveCamera(FIELD_OF_VIEW);
  private readonly renderer = new WebGLRenderer({ antialias: true, alpha: true });
  private readonly controls = new OrbitControls(this.camera, this.renderer.domElement);
  private readonly resizing = new ResizeObserver(() => this.resize());

  constructor(private readonly container: HTMLElement) {
    const light = new DirectionalLight(undefined, 2);
    light.position.set(0.5, 1, 0.8);
    this.scene.add(new AmbientLight(undefined, 1.5), light);
    this.renderer.setPixelRatio(devicePixelRatio);
    container.append(this.renderer.domElement);
    this.controls.addEventListener('change', this.draw);
    this.resizing.observe(container);
  }

  show(meshes: readonly IfcMesh[]): void {
    const model = new Group().add(...meshes.map(toMesh));
    const box = new Box3().setFromObject(model);
    const { center, radius } = box.getBoundingSphere(new Sphere());
    const ground = new GridHelper(4 * radius, GRID_LINES, GREY_COLOR_HUES[500], GREY_COLOR_HUES[300]);
    ground.position.set(center.x, box.min.y, center.z);
    const axes = new AxesHelper(2 * radius);
    axes.position.copy(box.min);
    this.scene.add(model, ground, axes);
    const distance = radius / Math.sin((FIELD_OF_VIEW * Math.PI) / 360);
    this.camera.position
      .set(...VIEW_DIRECTION)
      .setLength(distance)
      .add(center);
    this.camera.near = distance / 1000;
    this.camera.far = distance * 10;
    this.controls.target.copy(center);
    this.resize();
    this.controls.update();
  }

  dispose(): void {
    this.resizing.disconnect();
    this.controls.dispose();
    this.scene.traverse((part) => {
      if (!(part instanceof Mesh)) return;
      (part.geometry as BufferGeometry).dispose();
      (part.material as MeshLambertMaterial).dispose();
    });
    this.renderer.dispose();
    // The browser keeps only a few contexts, and ends the oldest when there are more.
    this.renderer.forceContextLoss();
    this.renderer.domElement.remove();
  }

  private readonly draw = (): void => this.renderer.render(this.scene, this.camera);

  private resize(): void {
    const { clientWidth: width, clientHeight: height } = this.container;
    if (!width || !height) return;
    this.camera.aspect = width / height;
    this.camera.updateProjectionMatrix();
    this.renderer.setSize(width, height);
    this.draw();
  }
}
