namespace UI;

/// <summary>
/// The shortcuts to gifts. When folded, they take turns in one place. When unfolded, or on a wide screen, all of them are shown.
/// </summary>
sealed class GiftShortcutList
{
    readonly SceneObject list, foldButton, unfoldButton;
    readonly List<(SceneObject Node, CR8GiftLableNew Row)> shortcuts = [];
    int current;
    float shownSeconds;
    bool isFolded;

    public GiftShortcutList(SceneObject list, SceneObject foldButton, SceneObject unfoldButton)
    {
        this.list = list;
        this.foldButton = foldButton;
        this.unfoldButton = unfoldButton;
        foldButton.OnClick(() => Fold(true));
        unfoldButton.OnClick(() => Fold(false));
    }

    /// <summary>
    /// Shows all shortcuts that take turns. Call this before hiding those without an offer, or <see cref="Rebuild"/> shows them again.
    /// </summary>
    public void StopRotation()
    {
        foreach (var (node, _) in shortcuts) node.Active = true;
        shortcuts.Clear();
    }

    /// <summary>
    /// Collects the visible shortcuts. Hides those that aren't meant for the main screen. Those without a display time don't take turns.
    /// </summary>
    public void Rebuild()
    {
        StopRotation();
        foreach (var node in list.Children)
        {
            if (!node.Active || node.Find<UIGiftShortcut>()?.getData() is not { } row) continue;

            if (row.External == 0)
                node.Active = false;
            else if (row.Time > 0)
                shortcuts.Add((node, row));
        }

        // An empty list would leave a gap in the row.
        list.Active = list.Children.Any(node => node.Active);
        shortcuts.Sort((one, other) => one.Row.Shortcut.CompareTo(other.Row.Shortcut));
        current = 0;
        shownSeconds = 0;
        Fold(true);
    }

    public void Step(float seconds)
    {
        if (!isFolded || shortcuts.Count < 2) return;

        shownSeconds += seconds;
        if (shownSeconds < shortcuts[current].Row.Time) return;

        current = (current + 1) % shortcuts.Count;
        shownSeconds = 0;
        Fold(true);
    }

    void Fold(bool folded)
    {
        bool canFold = shortcuts.Count > 1 && !Screen.IsWide;
        isFolded = folded && canFold;
        foldButton.Active = canFold && !isFolded;
        unfoldButton.Active = isFolded;
        for (int i = 0; i < shortcuts.Count; i++) shortcuts[i].Node.Active = !isFolded || i == current;
    }
}
