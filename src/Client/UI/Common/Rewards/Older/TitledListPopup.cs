namespace DeepUI;

/// <summary>A popup with a title and a list.</summary>
public abstract class TitledListPopup : BasePopup
{
    [PopupField("Root/Title/TitleText")] Text topTitle;
    [PopupField("Root/ScrollView")] SkelnLoopListView loopListView;

    public override bool PopBackEnabled => true;

    protected override void OnOpenStart() => Fill();

    protected override void OnShowStart()
    {
        if (IsDirty) Fill();
    }

    /// <summary>Calls <see cref="Show"/> with the data of the request.</summary>
    protected abstract void Fill();

    protected void Show<TRow>(string title, int count, Func<SceneObject, TRow> create, Action<TRow, int> fill) where TRow : class
    {
        topTitle.Value = title;
        loopListView.SceneObject.Active = count > 0;
        if (count > 0) loopListView.SetRows(count, create, fill);
    }
}
