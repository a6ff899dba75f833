namespace Game.Level;

[Later("Level")]
public sealed class PlayerSoldier
{
    public void UpdateSoldierInfo(Data.PropTypeEnum kind) { }
    public void UpdateSoldierSkillByUnLock(Data.SkillData skillData) { }
    public void RefreshAllTrainSoldier() { }
    public void RefreshAllComposeSoldier() { }
    public void UpdateLevelInfo(int level) { }
    public void ClearSoldier() { }
    public Sprite.TSoldier? GetSoldierDataByID(long id) => null;
    public int MaxSolderLevel(int soldierType) => 0;
}
