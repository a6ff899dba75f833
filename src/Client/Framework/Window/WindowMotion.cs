namespace DeepUI;

/// <summary>
/// Shows and hides a window's root with the clips that its template names: the first opens, the second closes. They are only for
/// the eye: they play on real time, no hook waits for them, and a window that is leaving takes no touches.
/// </summary>
sealed class WindowMotion(SceneObject root, bool playClips = true)
{
    // The places of the two clips in the template.
    const int OpeningClip = 0;
    const int ClosingClip = 1;

    static readonly string[] openingClips = ["panel_popup", "panel_landing", "tan_chuang", "UI_Common_Popup"];

    readonly Animation? player = playClips ? Array.Find(root.AllBelow<Animation>(inactive: true), OpensWindow) : null;

    Tween? leaving;
    bool entered;
    bool destroyWhenGone;
    Arrival came;

    public bool IsLeaving => leaving != null;

    /// <summary>Active, and not just still in sight.</summary>
    public bool IsPresent => root.Active && !IsLeaving;

    /// <summary>Nobody has seen it yet, so a click beside it is the second half of the one that has opened it.</summary>
    public bool HasJustCome => !came.HearsClicks;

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

    /// <summary>Hides the root at once.</summary>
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

    /// <summary>Destroys the root, after its closing clip if that is playing.</summary>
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

        // A window may hide its sheet while that is still opening, and show it later.
        player.EndsWhenHidden = true;
        player.Play(player.Clips[clip].Name);
    }
}
