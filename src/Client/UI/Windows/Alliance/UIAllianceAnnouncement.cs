using static Game.Config.AllianceTexts;

namespace UI;

public sealed class UIAllianceAnnouncementData : PopupData
{
    public string announcement = "";
}

/// <summary>The alliance's announcement, which members with the right can edit.</summary>
[OverTab(ALLIANCE)]
[CloseOn(TEventType.AllianceExiting)]
[Popup("Alliance/UIAllianceAnnouncement")]
public sealed class UIAllianceAnnouncement : BasePopup
{
    [PopupField("Root/Input3/Num")] SkelninputField input;
    [PopupField("Root/Input3/Num/InputTxt")] TextTranslate translation;
    [PopupField("Root/Input3/Tip")] Text tip;
    [PopupText("Root/Input3/Name", "UNION_union_announcement")] Text caption;
    [PopupField("Root/Button")] SceneObject saveButton;

    public override bool PopBackEnabled => true;

    protected override void OnStart()
    {
        input.Ended = _ => Check();
        saveButton.OnClick(Save, unless: () => LAllianceMgr.I.ReasonAgainst(AlliancePermissionEnum.UpdateDesc));
        sceneObject.Child("Root/translate").OnClick(() => translation.Translate(text => input.Value = text));
    }

    protected override void OnOpenStart()
    {
        bool canEdit = LAllianceMgr.I.HavePermission(AlliancePermissionEnum.UpdateDesc);
        input.Enabled = canEdit;
        input.Value = ((UIAllianceAnnouncementData)Data!).announcement;
        tip.Value = "";
        if (canEdit) input.Focus();
    }

    bool Check()
    {
        bool isLegal = UIInputUtils.CheckTextLegal(input.Value, maxLangth: MaxTextLength) == UIInputUtils.Valid;
        tip.Value = isLegal ? "" : LocalizationMgr.Format("UNION_length_limit_less_greater_short_tip", 0, MaxTextLength);
        return isLegal;
    }

    void Save()
    {
        if (!Check()) return;

        string text = input.Value;
        Close();
        if (text != LAllianceMgr.I.GetUnionDesc()) LAllianceMgr.I.UpdateUnionDescReq(text);
    }
}
