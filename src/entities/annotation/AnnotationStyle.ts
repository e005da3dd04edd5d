export class AnnotationStyle {
  fillStyle = '';
  lineWidth = 2;
  strokeStyle = '';
}
