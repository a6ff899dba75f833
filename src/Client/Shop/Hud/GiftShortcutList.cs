namespace UI;

/// <summary>The shortcuts to gifts. Folded, they take turns in one place; unfolded, all of them show.</summary>
sealed class GiftShortcutList
{
    readonly SceneObject list, foldButton, unfoldButton;
    readonly List<(SceneObject Node, CR8GiftLableNew Row)> shortcuts = [];
    int current;
    float shownFor;
    bool isFolded;

    public GiftShortcutList(SceneObject list, SceneObject foldButton, SceneObject unfoldButton)
    {
        this.list = list;
        this.foldButton = foldButton;
        this.unfoldButton = unfoldButton;
        foldButton.OnClick(() => Fold(true));
        unfoldButton.OnClick(() => Fold(false));
    }

    /// <summary>Takes the entries that have shown themselves. One without a time stays in sight and takes no turn.</summary>
    public void Rebuild()
    {
        // Those that wait for their turn are hidden, but still on offer.
        var waiting = shortcuts.Where((_, place) => isFolded && place != current).Select(shortcut => shortcut.Node).ToHashSet();
        shortcuts.Clear();
        foreach (var node in list.Children)
        {
            if (!(node.Active || waiting.Contains(node)) || node.Find<UIGiftShortcut>()?.getData() is not { } row) continue;

            if (row.External == 0)
                node.Active = false;
            else if (row.Time > 0)
                shortcuts.Add((node, row));
        }

        shortcuts.Sort((one, other) => one.Row.Shortcut.CompareTo(other.Row.Shortcut));
        (current, shownFor) = (0, 0);
        Fold(true);
    }

    public void Step(float seconds)
    {
        if (!isFolded || shortcuts.Count < 2) return;

        shownFor += seconds;
        if (shownFor < shortcuts[current].Row.Time) return;

        (current, shownFor) = ((current + 1) % shortcuts.Count, 0);
        Fold(true);
    }

    void Fold(bool folded)
    {
        isFolded = folded;
        foldButton.Active = !folded;
        unfoldButton.Active = folded && shortcuts.Count > 1;
        for (int i = 0; i < shortcuts.Count; i++) shortcuts[i].Node.Active = !folded || i == current;
    }
}
