namespace UI;

/// <summary>The older switch for all notifications at once. Nothing opens it any more.</summary>
public sealed class UINotifications : UIBase
{
    [PopupField("Content/Main/Notice")] ScrollViewPro list;

    public override string assetPath => "Player/Ui7017SettingNotice";

    public override EPopPanelType PopPanelType => EPopPanelType.Mask;

    static List<LSetting.NotifiItem> Items => LSetting.I.GetNotifiItems();

    protected override void OnLoad()
    {
        sceneObject.Child("Content/title_bar/BtnClose").OnClick(() => WndMgr.Hide<UINotifications>());
        list.onInitializeItem += FillRow;
    }

    protected override void OnShown()
    {
        list.maxNum = Items.Count;
        list.refresh_list();
    }

    static void FillRow(SceneObject row, int number)
    {
        var item = Items[number - 1];
        row.Get<Text>("Title").Value = item.m_title;
        row.Get<Text>("Info").Value = item.m_description;

        var toggle = row.Get<Toggle>("Switch");
        toggle.On = LSetting.I.GetSettingValue(item.m_type) > 0;
        toggle.SceneObject.OnClick(() => LSetting.I.SetSetting(item.m_type, toggle.On ? 1 : 0));
    }
}
