namespace UI;

/// <summary>The row of one of the alliance's flags.</summary>
public sealed class UIAllianceWarTerritoryFlagInfo : TerritoryBuildingRow
{
    FlagInfo? info;

    public UIAllianceWarTerritoryFlagInfo(SceneObject root, Action leave) : base(root, leave)
    {
        root.Child("Item/GoBtn").OnClick(GoThere);
    }

    protected override ITerritoryBuilding? Building => info;
    protected override AlliancePermissionEnum Right => AlliancePermissionEnum.UnionAuthorityCreateFlag;

    public void UpdateShowInfo(FlagInfo flag)
    {
        info = flag;
        if (flag.Cfg is not { } row) return;

        Show(row);
        TerritoryPicture.Show(Root.Get<Image>("Item/Left/Icon"), row, LPlayer.I.UnionID);
        Root.Get<Text>("Item/Member/Text").Value = $"{flag.troops.Count}/{row.DefenseMember}";
        long power = flag.GarrisonPower;
        Root.Get<Text>("Item/Power/Text").Value = UIStringUtils.ExchangeValue(power);

        // The client may not know the power of line-ups that are out of sight.
        Root.Child("Item/Power").Active = power > 0 || flag.troops is [];
    }
}
