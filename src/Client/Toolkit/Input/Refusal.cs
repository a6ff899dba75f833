namespace Skeln;

/// <summary>
/// Why a button can't be used now. A click says so, by a text's key or in words, and goes the way that leads on, if there is one.
/// </summary>
public readonly record struct Reason(string Words, Action? Way = null)
{
    public static implicit operator Reason?(string? words) => words == null ? null : new Reason(words);

    /// <summary>For a button that can always be used, but waits for its own answer, as all do that are asked for a reason.</summary>
    public static Reason? None() => null;

    /// <summary>Lets a button wait, without a word, while the server still owes that answer, whoever has asked for it.</summary>
    public static Reason? WhileOwed<TAnswer>() where TAnswer : IMessage => MessageMgr.Owes(typeof(TAnswer)) ? "" : null;
}

/// <summary>
/// Keeps a button from being used for as long as there is a reason, and asks for that by itself. The button is grey then, and whatever
/// would use it, a click, Enter or a long press, only says why. While the server still owes what a click has asked for, the next one does
/// nothing, nor does the second half of a double click whose first half has left nothing to do. The same goes for every button whose
/// question the player has agreed to.
/// </summary>
public sealed class Refusal : Component
{
    /// <summary>In frames. Nobody tells when something has changed that a reason depends on, so it is asked for again and again.</summary>
    const int Pause = 6;

    /// <summary>A click that follows another sooner may be its echo: some touch pads click twice, or three times.</summary>
    const float DoubleClickSeconds = .6f;

    Func<Reason?>? unless;
    Type[] owed = [];
    int nextLook;
    float usedAt = float.MinValue;

    /// <summary>The button has been set up anew, and may have got back its colours by that.</summary>
    bool isFresh;

    /// <summary>Public, since only what is public is copied: the copy of a grey button is grey, too.</summary>
    public bool IsGrey { get; set; }

    /// <summary>Whether the button only says why not.</summary>
    public static bool Stops(SceneObject button) => button.Find<Refusal>()?.unless?.Invoke() != null;

    /// <summary>Uses the button, or says why not.</summary>
    public static void Use(SceneObject button, Action use)
    {
        if (button.Find<Refusal>().Alive is { } refusal)
            refusal.Use(use);
        else
            RunningClick.Run(button, use);
    }

    /// <summary>Does what the player has agreed to when that button's click had asked him. Until it is answered the button waits.</summary>
    public static void Agree(SceneObject? button, Action agreed)
    {
        var answers = RunningClick.Run(button, agreed);
        if (answers is not []) button.Alive?.GetOrAdd<Refusal>().owed = answers;
    }

    /// <summary>Refuses clicks on a button that something else listens to, such as a tab. Null lets it be used always.</summary>
    public static void Set(SceneObject button, Func<Reason?>? unless)
    {
        var refusal = unless == null ? button.Find<Refusal>() : button.GetOrAdd<Refusal>();
        if (refusal == null) return;

        refusal.unless = unless;
        refusal.owed = [];
        refusal.nextLook = 0;
        refusal.isFresh = true;
    }

    /// <summary>Greys the button or gives its colours back, just before the frame is drawn, when all has been filled.</summary>
    protected override void OnLateUpdate()
    {
        if (Clock.Frame < nextLook) return;

        nextLook = Clock.Frame + Pause;
        bool isGrey = unless?.Invoke() != null;
        bool mayHaveColours = isGrey && isFresh;
        if (isGrey != IsGrey || mayHaveColours) Paint(isGrey);
        isFresh = false;
    }

    void Use(Action use)
    {
        nextLook = 0;
        if (unless?.Invoke() is { } reason)
        {
            if (Clock.RealTime < usedAt + DoubleClickSeconds) return;

            if (reason.Words != "") FloatTips.FloatMsg(LocalizationMgr.Get(reason.Words));
            reason.Way?.Invoke();
        }
        else if (!Array.Exists(owed, MessageMgr.Owes))
        {
            usedAt = Clock.RealTime;
            owed = RunningClick.Run(SceneObject, use);
        }
    }

    void Paint(bool isGrey)
    {
        IsGrey = isGrey;
        foreach (var image in SceneObject.AllBelow<Image>(inactive: true)) image.Grey = isGrey;
    }
}
