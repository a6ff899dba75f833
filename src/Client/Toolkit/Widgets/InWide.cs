namespace UI;

/// <summary>Changes to the node on a wide screen.</summary>
public sealed class InWide : RoomFitter
{
    protected override bool HasRoom => Screen.IsWide;

    protected override void Revert()
    {
        // First undo what a broad page has changed on top of this.
        SceneObject.Find<InBroad>()?.Fit();
        base.Revert();
    }
}

/// <summary>
/// Changes to the node while its page is broad. Beside another window, a page may be a single column, as on a narrow screen.
/// </summary>
public sealed class InBroad : RoomFitter
{
    protected override bool HasRoom => DeepUI.Columns.IsBroad(SceneObject);
}
