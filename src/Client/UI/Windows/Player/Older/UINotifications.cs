namespace UI;

/// <summary>Older switch for all notifications at once. Nothing opens it.</summary>
public sealed class UINotifications : UIBase
{
    [PopupField("Content/Main/Notice")] ScrollViewPro list;

    public override string assetPath => "Player/Ui7017SettingNotice";

    public override EPopPanelType PopPanelType => EPopPanelType.Mask;

    protected override void OnShown()
    {
        var items = LSetting.I.GetNotifiItems();
        list.SetRows(items, FillRow);
    }

    static void FillRow(SceneObject row, LSetting.NotifiItem item)
    {
        row.Get<Text>("Title").Value = item.m_title;
        row.Get<Text>("Info").Value = item.m_description;

        var toggle = row.Get<Toggle>("Switch");
        toggle.On = LSetting.I.GetSettingValue(item.m_type) > 0;
        toggle.SceneObject.OnClick(() => LSetting.I.SetSetting(item.m_type, toggle.On ? 1 : 0));
    }
}
