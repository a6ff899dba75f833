namespace UI;

/// <summary>An alliance's card with its flag, name, rank and power.</summary>
public sealed class AllianceInfoWidget(SceneObject root) : UIWidgetBase(root)
{
    [PopupField(LAllianceMgr.IconAllianceSymbol)] SceneObject flagRootObj;
    [PopupField("Name")] Text allianceName;
    [PopupField("RankTitle")] Text rankText;
    [PopupField("Power/Text")] Text power;

    public void SetData(AllianceInfo alliance)
    {
        UIHelper.SetAllianceFlag(flagRootObj, alliance.Flag);
        allianceName.Value = LAllianceMgr.FullName(alliance.NickName, alliance.Name);
        rankText.Value = PublicFunc.FormatNumber(alliance.PowerRank);
        power.Value = PublicFunc.FormatNumber(alliance.Power);
    }
}
