namespace UI;

public sealed class UISwitchRoleData(CharacterData character) : PopupData
{
    public CharacterData Character => character;
}

/// <summary>Asks whether to switch to another character.</summary>
[Popup("Player/UISwitchRole")]
public sealed class UISwitchRole : HistoricPopup
{
    [PopupField("Root/Content/Name")] Text name;
    [PopupField("Root/Content/Level")] Text level;
    [PopupField("Root/Content/Server")] Text server;
    [PopupField("Root/Content/Head_q5")] SceneObject head;

    public override bool DisposeOnClose => true;

    CharacterData Character => ((UISwitchRoleData)Data!).Character;

    protected override void OnLoad()
    {
        sceneObject.Child("Root/Content/LeftBtn").OnClick(Hide);
        sceneObject.Child("Root/Content/RightBtn").OnClick(Confirm);
    }

    protected override void OnShown()
    {
        name.Value = Character.username;
        level.Value = LocalizationMgr.Format("Skill_Info_Level", Character.level);
        server.Value = LocalizationMgr.Format("Player_infos_desc_06", Character.serverid);
        new HeadIconWidget(head).InitData(Character.ToIcon());
    }

    void Confirm()
    {
        var chosen = Character;
        Hide();
        UIRoleSwitch.DoLoginRole(chosen);
    }
}
