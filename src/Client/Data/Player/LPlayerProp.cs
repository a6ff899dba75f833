using Game.Level;

namespace Logic;

/// <summary>Receives the player's bonuses. After a change, updates the monsters and soldiers in the merge field.</summary>
public sealed class LPlayerProp : SessionIns<LPlayerProp>
{
    public void Init()
    {
        MessageMgr.RegisterMsg<PropAck>(this, answer => PlayerGameData.I.PropData.UpdatePropInfo(answer.propMap));
        MessageMgr.RegisterMsg<PropNtf>(this, OnPropNtf);
    }

    static void OnPropNtf(PropNtf notice)
    {
        PlayerGameData.I.PropData.UpdatePropInfo(notice.propMap);

        var level = GameLevelManager.I.GetLevel();
        level?.UpdateMonsterInfo(PropTypeEnum.MONSTER_HP_REDUCE);
        level?.UpdateMonsterInfo(PropTypeEnum.MONSTER_MOVE_SPEED);
        GameLevelManager.I.Soldier?.UpdateSoldierInfo(PropTypeEnum.SOLDIER_ATTACK_SPEED_ADD);
    }
}
