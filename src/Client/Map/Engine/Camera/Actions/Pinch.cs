namespace Skeln.Map;

/// <summary>The distance between two fingers, when the pinch began and at the last zoom step.</summary>
readonly record struct Pinch(float First, float Last)
{
    /// <summary>Below 1 if the fingers have moved apart.</summary>
    public float Rate => First / Last;

    public static bool HasJustLanded(IMapTouch touch) => touch is { state: MapTouchState.Touch, isMoved: false };

    /// <summary>Whether the fingers have moved far enough for another zoom step.</summary>
    public bool IsStep(float distance, IMapTouch touch0, IMapTouch touch1)
    {
        bool isHeld = touch0.state == MapTouchState.Touching || touch1.state == MapTouchState.Touching;
        return isHeld && MathF.Abs(Last - distance) > 1 && Last > 0 && First > 0;
    }
}
