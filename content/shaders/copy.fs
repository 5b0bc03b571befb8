in vec2 vUv;
uniform sampler2D uImage;
out vec4 oColor;
void main() { oColor = texture(uImage, vUv); }
