using Game.Sprite.Fight;
using static Game.Sprite.SpriteConfig;
using SpriteHpComp = Dizi.Game.Comp.SpriteHpComp;

namespace Game.Sprite;

/// <summary>A monster on its way to the home, or the boss of a fifth level.</summary>
public sealed class TMonster : TActor
{
    readonly SpriteHpComp hpComp;
    SceneObject? gift;

    public TMonster() => hpComp = AddSpriteComp<SpriteHpComp>();

    /// <summary>The row of the level that sent it.</summary>
    public CR8Stage Stage { get; set; } = null!;

    public new SpriteMonsterFightComp FightComp => (SpriteMonsterFightComp)base.FightComp;

    public override Vector3 HitPoint => WorldPos + new Vector3(0, Data.IsBoss ? 1.4f : .8f, 0);

    public override void Reset(Vector3 pos)
    {
        base.Reset(pos);
        hpComp.Reset();
        ShowReward(false);
    }

    /// <summary>It begins its walk.</summary>
    public void StartMove() => StateComp.MoveToCapturePoint();

    /// <summary>Marks a guest who carries something.</summary>
    public void ShowReward(bool visible) => gift.Alive?.Active = visible;

    /// <summary>Takes the blow, shows it, and falls with the last of its health.</summary>
    public override void ShowHurtNum(int amount, int color, bool isCrit, int shown)
    {
        if (Data.IsDie) return;

        int hp = Math.Max(0, Data.GetAttribute(SPRITE_CURR_HP) - amount);
        Data.SetAttribute(SPRITE_CURR_HP, hp);
        hpComp.UpdateHp();
        hpComp.Flash();
        base.ShowHurtNum(amount, color, isCrit, shown);
        if (hp > 0) return;

        StateComp.Die(true);
        EventMgr.FireEvent(TEventType.Gold_Fly, HitPoint, Data.GetAttribute(SPRITE_MONSTER_MONEY));
    }

    public void UpdateHpBar() => hpComp.UpdateHp();

    public override void OnFallen(bool isKill)
    {
        hpComp.ShowHp(false);
        ShowReward(false);
        EffectComp.PlayDieEffect();
        Level.GameLevelManager.I.OnMonsterFallen(this, isKill);
    }

    protected override SpriteFightComp NewFightComp() => new SpriteMonsterFightComp(this);

    protected override void InitModules()
    {
        base.InitModules();
        hpComp.Init(LoadedModel!);
        gift = LoadedModel!.FindChild("Gift");
    }
}
