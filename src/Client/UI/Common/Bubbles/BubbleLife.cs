namespace UI;

/// <summary>How long a bubble stays: ten seconds, until a press, or until another popup is on top than when it was opened.</summary>
sealed class BubbleLife
{
    const float Seconds = 10, GraceSeconds = .2f;

    readonly float begin = Clock.RealTime;
    readonly Context? popup = PopupManager.I.Top;

    /// <param name="isPressed">Somewhere the press ends it.</param>
    public bool IsOver(bool isPressed)
    {
        float age = Clock.RealTime - begin;
        return age > Seconds || (age > GraceSeconds && isPressed) || PopupManager.I.Top != popup;
    }
}
