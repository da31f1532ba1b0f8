// Each layer adds overBaseValue to the red channel, even if occluded. Less green and blue make many layers glow.
shader "J/Util/CalOverDraw"
queue transparent
blend 1 1
depth always
depthWrite off

vertex
    void main()
    {
        gl_Position = toClip(inPosition);
    }

fragment
    uniform float overBaseValue;

    void main()
    {
        outColor = overBaseValue * vec4(1.0, 0.6, 0.3, 1.0);
    }
