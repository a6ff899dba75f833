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

    readonly Animation? player = playClips ? Array.Find(root.AllBelow<Animation>(inactive: true), OpensWindow) : null;

    Tween? leaving;
    bool entered;
    bool destroyWhenGone;
    Arrival came;

    public bool IsLeaving => leaving != null;

    /// <summary>Whether the root is active, and not just visible because it is still closing.</summary>
    public bool IsPresent => root.Active && !IsLeaving;

    /// <summary>True right after opening. A click outside the window is then still part of the double click that opened it.</summary>
    public bool HasJustOpened => !came.AcceptsClicks;

    public void Enter()
    {
        if (IsLeaving) Vanish();
        if (entered && root.Active) return;

        came = Arrival.Now;
        root.Active = true;
        entered = true;
        Play(OpeningClip);
    }

    public void Leave()
    {
        if (IsLeaving) return;
        if (player == null || player.Clips.Count <= ClosingClip || !player.IsRunning)
        {
            Vanish();
            return;
        }

        root.GetOrAdd<CanvasGroup>().Touchable = false;
        Play(ClosingClip);
        leaving = Tween.Run(root, player.Clips[ClosingClip].Length, _ => { }).Unscaled().OnEnd(Vanish);
    }

    /// <summary>Hides the root immediately.</summary>
    public void Vanish()
    {
        if (root == null) return;
        if (leaving != null)
        {
            leaving.Kill();
            leaving = null;
            root.Get<CanvasGroup>().Touchable = true;
        }

        root.Active = false;
        entered = false;
        if (destroyWhenGone) root.Destroy();
    }

    /// <summary>Destroys the root, but lets a closing clip finish first.</summary>
    public void Destroy()
    {
        destroyWhenGone = true;
        if (!IsLeaving) Vanish();
    }

    static bool OpensWindow(Animation animation) =>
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
