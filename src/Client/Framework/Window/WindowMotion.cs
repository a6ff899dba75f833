namespace DeepUI;

/// <summary>
/// Shows and hides a window's root with the clips named in its template: the first to open, the second to close. The clips use real time
/// and no hook waits for them. A window that is closing takes no touches.
/// </summary>
sealed class WindowMotion(SceneObject root, bool playClips = true)
{
    // Indices of the two clips in the template.
    const int OpeningClip = 0;
    const int ClosingClip = 1;

    static readonly string[] openingClips = ["panel_popup", "panel_landing", "tan_chuang", "UI_Common_Popup"];

    readonly Animation? player = playClips ? Array.Find(root.AllBelow<Animation>(inactive: true), HasOpeningClip) : null;

    Tween? closingTween;
    bool entered;
    bool destroyWhenHidden;
    ClickGuard came;

    public bool IsLeaving => closingTween != null;

    /// <summary>Whether the root is active, and not just visible because it is still closing.</summary>
    public bool IsPresent => root.Active && !IsLeaving;

    /// <summary>True right after opening, when a click outside the window may still be part of the double click that opened it.</summary>
    public bool HasJustOpened => !came.AcceptsClicks;

    public void Enter()
    {
        if (IsLeaving) HideImmediately();
        if (entered && root.Active) return;

        came = ClickGuard.Now;
        root.Active = true;
        entered = true;
        Play(OpeningClip);
    }

    public void Leave()
    {
        if (IsLeaving) return;
        if (player == null || player.Clips.Count <= ClosingClip || !player.IsRunning)
        {
            HideImmediately();
            return;
        }

        root.GetOrAdd<CanvasGroup>().Touchable = false;
        Play(ClosingClip);
        closingTween = Tween.Run(root, player.Clips[ClosingClip].Length, _ => { }).Unscaled().OnEnd(HideImmediately);
    }

    public void HideImmediately()
    {
        if (root == null) return;
        if (closingTween != null)
        {
            closingTween.Kill();
            closingTween = null;
            root.Get<CanvasGroup>().Touchable = true;
        }

        root.Active = false;
        entered = false;
        if (destroyWhenHidden) root.Destroy();
    }

    /// <summary>Destroys the root, but lets a closing clip finish first.</summary>
    public void Destroy()
    {
        destroyWhenHidden = true;
        if (!IsLeaving) HideImmediately();
    }

    static bool HasOpeningClip(Animation animation) =>
        animation.Clips is [var first, ..] && openingClips.Contains(first.Name);

    void Play(int clip)
    {
        if (player == null) return;

        player.Unscaled = true;

        // The window's root may be hidden while it is still opening, and shown again later.
        player.EndsWhenHidden = true;
        player.Play(player.Clips[clip].Name);
    }
}
