using Dizi.Game.Sprite;
using Dizi.Game.Sprite.Fight;
using Dizi.UI;
using CurrencyGameData = Dizi.Game.Data.CurrencyGameData;

namespace Dizi.Game.State.StateImpl;

/// <summary>
/// The unit falls. Soldiers and heroes of a stage drop their loot. The unit's army then counts the others, which may end the fight.
/// </summary>
public sealed class DieState() : ActorState(StateConfig.STATE_DIE)
{
    /// <summary>Seconds until an enemy becomes idle, so that its last effects and bullets can finish.</summary>
    const float LingerTime = 2;

    public override void OnExecute()
    {
        if (!HasElapsed(LingerTime)) return;

        Agent.StateComp.StopFight();
        if (Data.SpriteCamp == SpriteCampEnum.CAMP_ENEMY && SceneBattleManager.I.IsInBattle)
            SpriteManager.I.SetIdleSprite(Agent);
    }

    protected override void Enter()
    {
        Data.IsDie = true;
        FightRecord.I.RecordDeath(Agent);

        Anim.AnimState = SpriteAnimStateEnum.ANIM_DIE;
        Move.Enable(false);
        Agent.VisibleComp.VisibleSpriteRender = false;
        Agent.HpComp.ShowHp(false);

        Agent.EffectComp.PlayDieEffect(true);
        BattleSound.Play(GameAudioID.battle_fall);

        BuffManager.I.RemoveBuffBySender(Agent);
        LeaveArmy();
    }

    void LeaveArmy()
    {
        var army = SceneBattleManager.ArmyOf(Agent);
        if (army is GameLevel level && !Data.IsSummon) OpenDieGetCoin(level);
        army?.UpdateSpriteAliveCount();
    }

    void OpenDieGetCoin(GameLevel level)
    {
        var loot = CurrencyGameData.I;
        bool hasPaidForAll = loot.levelDieCount == level.LevelSoliderCount;
        bool isReported = SceneBattleManager.I.IsFightDone;
        if (hasPaidForAll || isReported) return;

        int gold = loot.AddKillReward(Data.IsHero, isInSeries: level.StartHangUpBattleLevel > 0);
        if (!SceneBattleManager.I.IsBackgroundBattle) ShowCoins(Move.WorldPos, gold);
    }

    static void ShowCoins(Vector3 place, int gold) =>
        WndMgr.ShowOrUpdate<GetResources>(new UIGetResourceInitData { pot_World = place, coin_Num = gold });
}
