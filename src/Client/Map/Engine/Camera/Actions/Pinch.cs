namespace Skeln.Map;

/// <summary>How far two fingers were apart when their distance began to count, and at the last step of the zoom.</summary>
readonly record struct Pinch(float First, float Last)
{
    /// <summary>Below 1 when the fingers have spread.</summary>
    public float Rate => First / Last;

    public static bool HasJustLanded(IMapTouch touch) => touch is { state: MapTouchState.Touch, isMoved: false };

    /// <summary>Whether the fingers have moved far enough for another step of the zoom.</summary>
    public bool IsStep(float distance, IMapTouch touch0, IMapTouch touch1)
    {
        bool isHeld = touch0.state == MapTouchState.Touching || touch1.state == MapTouchState.Touching;
        return isHeld && MathF.Abs(Last - distance) > 1 && Last > 0 && First > 0;
    }
}
