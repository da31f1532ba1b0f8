using EbonEngine;

namespace Client.Render;

static class CameraLens
{
    /// <summary>Copies the projection settings, except the aspect, and leaves out what the first camera culls by distance.</summary>
    public static void Copy(Camera from, Camera to)
    {
        to.Orthographic = from.Orthographic;
        to.OrthographicSize = from.OrthographicSize;
        to.FieldOfView = from.FieldOfView;
        to.Near = from.Near;
        to.Far = from.Far;
        to.DistancesFrom = from;
    }
}
