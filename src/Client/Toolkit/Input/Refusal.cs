namespace Skeln;

/// <summary>
/// Why a button can't be used now. A click shows the text, which may be a key or the words themselves, and then runs the action, if there
/// is one, that takes the player where the problem can be solved.
/// </summary>
public readonly record struct Reason(string Words, Action? Way = null)
{
    public static implicit operator Reason?(string? text) => text == null ? null : new Reason(text);

    /// <summary>
    /// For a button that is always available but, like every button with a reason function, must wait for the answer to a click.
    /// </summary>
    public static Reason? None() => null;

    /// <summary>Silently blocks a button while this answer from the server is pending, no matter what sent the request.</summary>
    public static Reason? WhilePending<TAnswer>() where TAnswer : IMessage => MessageMgr.IsAnswerPending(typeof(TAnswer)) ? "" : null;
}

/// <summary>
/// Disables a button as long as there is a reason, which is checked regularly. Meanwhile the button is grey, and a click, Enter or a long
/// press shows the reason instead. A click is ignored if it is the second half of a double click whose first half has made the button
/// unavailable, and while the answer to the previous click, or to an action that the player has confirmed, is pending.
/// </summary>
public sealed class Refusal : Component
{
    /// <summary>Number of frames from one check of the reason to the next.</summary>
    const int Pause = 6;

    /// <summary>A second click within this time may be an echo, since some touchpads click two or three times.</summary>
    const float DoubleClickSeconds = .6f;

    Func<Reason?>? unless;
    Type[] pendingAnswers = [];
    int nextCheck;
    float lastUseTime = float.MinValue;

    /// <summary>Whether the button has just been set up, which may have restored its colours.</summary>
    bool isFresh;

    /// <summary>Public so that it is copied: the copy of a grey button is grey too.</summary>
    public bool IsGrey { get; set; }

    /// <summary>Whether the button can't be used and only shows the reason.</summary>
    public static bool IsBlocked(SceneObject button) => button.Find<Refusal>()?.unless?.Invoke() != null;

    /// <summary>Uses the button, or shows why that isn't possible.</summary>
    public static void Use(SceneObject button, Action use)
    {
        if (button.Find<Refusal>().Alive is { } refusal)
            refusal.Use(use);
        else
            RunningClick.Run(button, use);
    }

    /// <summary>
    /// Runs the action that the player has confirmed in a question opened by the button. The button then waits for the answer.
    /// </summary>
    public static void Agree(SceneObject? button, Action agreed)
    {
        var answers = RunningClick.Run(button, agreed);
        if (answers is not []) button.Alive?.GetOrAdd<Refusal>().pendingAnswers = answers;
    }

    /// <summary>Sets the function that returns why the button can't be used, or removes it.</summary>
    public static void Set(SceneObject button, Func<Reason?>? unless)
    {
        var refusal = unless == null ? button.Find<Refusal>() : button.GetOrAdd<Refusal>();
        if (refusal == null) return;

        refusal.unless = unless;
        refusal.pendingAnswers = [];
        refusal.nextCheck = 0;
        refusal.isFresh = true;
    }

    /// <summary>Turns the button grey or restores its colours.</summary>
    protected override void OnLateUpdate()
    {
        if (Clock.Frame < nextCheck) return;

        nextCheck = Clock.Frame + Pause;
        bool isGrey = unless?.Invoke() != null;
        bool mayHaveColours = isGrey && isFresh;
        if (isGrey != IsGrey || mayHaveColours) Paint(isGrey);
        isFresh = false;
    }

    void Use(Action use)
    {
        nextCheck = 0;
        if (unless?.Invoke() is { } reason)
        {
            if (Clock.RealTime < lastUseTime + DoubleClickSeconds) return;

            if (reason.Words != "") FloatTips.FloatMsg(LocalizationMgr.Get(reason.Words));
            reason.Way?.Invoke();
        }
        else if (!Array.Exists(pendingAnswers, MessageMgr.IsAnswerPending))
        {
            lastUseTime = Clock.RealTime;
            pendingAnswers = RunningClick.Run(SceneObject, use);
        }
    }

    void Paint(bool isGrey)
    {
        IsGrey = isGrey;
        foreach (var image in SceneObject.AllBelow<Image>(inactive: true)) image.Grey = isGrey;
    }
}
