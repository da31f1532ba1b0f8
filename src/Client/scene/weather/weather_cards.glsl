// For the vertex stage of meshes made of cards with four vertices each: a pseudo-random number from 0 to 1 for each card.
float cardRandom(float salt)
{
    return fract(sin(float(gl_VertexID / 4) * 12.9898 + salt * 78.233) * 43758.5453);
}
