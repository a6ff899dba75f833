namespace UI;

/// <summary>Decides when a bubble closes: after ten seconds, at a press, or when the top popup changes.</summary>
sealed class BubbleLifetime
{
    const float Seconds = 10;

    /// <summary>Time after opening during which a press doesn't close the bubble.</summary>
    const float GraceSeconds = .2f;

    readonly float begin = Clock.RealTime;
    readonly Context? topAtBegin = PopupManager.I.Top;

    /// <param name="isPressed">Whether the player is pressing somewhere that closes the bubble.</param>
    public bool IsOver(bool isPressed)
    {
        float age = Clock.RealTime - begin;
        return age > Seconds || (age > GraceSeconds && isPressed) || PopupManager.I.Top != topAtBegin;
    }
}
