namespace UI;

/// <summary>Says what is different in a wide screen.</summary>
public sealed class InWide : RoomFitter
{
    protected override bool HasRoom => Screen.IsWide;

    protected override void TakeBack()
    {
        // What a broad page has changed on top of this goes back first.
        SceneObject.Find<InBroad>()?.Fit();
        base.TakeBack();
    }
}

/// <summary>Says what is different while the page is broad. Beside another window a page may be a column, as on a narrow screen.</summary>
public sealed class InBroad : RoomFitter
{
    protected override bool HasRoom => DeepUI.Columns.IsBroad(SceneObject);
}
