using Game.Sprite.Fight;
using static Game.Sprite.SpriteConfig;

namespace Game.Sprite;

/// <summary>A monster on its way to the player's home, or the boss of every fifth level.</summary>
public sealed class TMonster : TMortal
{
    SceneObject? gift;

    /// <summary>The row of the level that the monster belongs to.</summary>
    public CR8Stage Stage { get; set; } = null!;

    public new SpriteMonsterFightComp FightComp => (SpriteMonsterFightComp)base.FightComp;

    public override Vector3 HitPoint => WorldPos + new Vector3(0, Data.IsBoss ? 1.4f : .8f, 0);

    public override void Reset(Vector3 pos)
    {
        base.Reset(pos);
        ShowReward(false);
    }

    public void StartMove() => StateComp.MoveToCapturePoint();

    /// <summary>Shows or hides the gift that marks a monster from a special offer.</summary>
    public void ShowReward(bool visible) => gift.Alive?.Active = visible;

    public void UpdateHpBar() => hpComp.UpdateHp();

    public override void OnFallen(bool isKill)
    {
        base.OnFallen(isKill);
        ShowReward(false);
        EffectComp.PlayDieEffect();
        if (isKill) Level.GameLevelManager.I.OnMonsterKilled(this);
    }

    protected override void Fall()
    {
        // Read these first: after the last monster, Die() may set up another level, which may reuse this actor.
        var place = HitPoint;
        int gold = Data.GetAttribute(SPRITE_MONSTER_MONEY);
        StateComp.Die(isKill: true);
        CurrencyGameData.I.Land(gold);
        EventMgr.FireEvent(TEventType.Gold_Fly, place, gold);
    }

    protected override SpriteFightComp NewFightComp() => new SpriteMonsterFightComp(this);

    protected override void InitModules()
    {
        base.InitModules();
        gift = LoadedModel!.FindChild("Gift");
    }
}
