namespace UI;

/// <summary>How long a bubble stays: ten seconds, until a press, or until another popup is on top than when it was opened.</summary>
sealed class BubbleLife
{
    const float Seconds = 10;

    /// <summary>The time in which a press doesn't end it yet.</summary>
    const float GraceSeconds = .2f;

    readonly float begin = Clock.RealTime;
    readonly Context? topAtBegin = PopupManager.I.Top;

    /// <param name="isPressed">The player presses where that ends the bubble.</param>
    public bool IsOver(bool isPressed)
    {
        float age = Clock.RealTime - begin;
        return age > Seconds || (age > GraceSeconds && isPressed) || PopupManager.I.Top != topAtBegin;
    }
}
