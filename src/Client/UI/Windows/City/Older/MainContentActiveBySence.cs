namespace UI;

/// <summary>Shows its object only on some tabs of the main screen.</summary>
public sealed class MainContentActiveBySence : Component
{
    /// <summary>Keys of the tabs, as in <see cref="MainMenuConst"/>. If the list is empty, the object stays as it is.</summary>
    public List<string> ActiveSences = [];

    protected override void OnStart()
    {
        EventMgr.RegisterEvent(TEventType.OnSwitchMainUI, Refresh, this);
        Refresh();
    }

    protected override void OnDestroy() => EventMgr.UnregisterEvent(this);

    void Refresh()
    {
        string tab = MainTabs.Current;
        if (ActiveSences.Count > 0 && tab != "") SceneObject.Active = ActiveSences.Contains(tab);
    }
}
