namespace UI;

[Later("Hero")]
public sealed class UIHeroSkillTips : UIBase
{
    public override string assetPath => "Hero/UIHeroSkillTips";
}

public sealed class UIHeroSkillTipsData : UIData
{
    public bool isActiveSkill;
    public int skillId, heroCfgId;
    public Vector3 Pos, PosOffset;
    public ArrowDir ArrowDir;
}
