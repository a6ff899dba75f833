namespace UI;

/// <summary>The editable details of an alliance.</summary>
sealed class AllianceForm
{
    public string Tag = "", Name = "", Manifesto = "";
    public UnionFlagInfo Flag = new();
    public int Lang;
    public int LimitLevel = 1;
    public bool NeedApply;

    public uint PackedFlag => LAllianceMgr.Table2UnionFlag(Flag);

    public static AllianceForm New() => new()
    {
        Flag = LAllianceMgr.I.RandomUnionFlagDisplayInfo(),
        Lang = (LAllianceMgr.I.GetDefualtFlag() ?? LAllianceMgr.I.LanCfgMap.Values.First()).IndexID,
        LimitLevel = 0,
    };

    public static AllianceForm ForOwn() => new()
    {
        Tag = LAllianceMgr.I.GetUnionNickName(),
        Name = LAllianceMgr.I.GetUnionName(),
        Manifesto = LAllianceMgr.I.GetUnionManifesto(),
        Flag = LAllianceMgr.I.GetUnionFlag(),
        Lang = LAllianceMgr.I.GetUnionLangId(),
        LimitLevel = LAllianceMgr.I.GetUnionLevelLimit(),
        NeedApply = LAllianceMgr.I.IsUnionNeedApply(),
    };

    public AllianceForm Copy() => (AllianceForm)MemberwiseClone();
}
