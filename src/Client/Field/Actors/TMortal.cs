using static Game.Sprite.SpriteConfig;
using SpriteHpComp = Dizi.Game.Comp.SpriteHpComp;

namespace Game.Sprite;

/// <summary>An actor that can be hurt and killed. A bar shows its remaining health.</summary>
public abstract class TMortal : TActor
{
    protected readonly SpriteHpComp hpComp;

    protected TMortal() => hpComp = AddSpriteComp<SpriteHpComp>();

    public override void Reset(Vector3 pos)
    {
        base.Reset(pos);
        hpComp.Reset();
    }

    /// <summary>Applies and shows the damage of a hit. The actor dies when no health is left.</summary>
    /// <param name="shown">Number to show instead of the damage; 0 to show the damage.</param>
    public void TakeDamage(int amount, int color, bool isCrit, int shown)
    {
        if (Data.IsDie) return;

        int hp = Math.Max(0, Data.GetAttribute(SPRITE_CURR_HP) - amount);
        Data.SetAttribute(SPRITE_CURR_HP, hp);
        hpComp.UpdateHp();
        hpComp.Flash();
        ShowHurtNum(amount, color, isCrit, shown);
        if (hp == 0) Fall();
    }

    public override void OnFallen(bool isKill) => hpComp.ShowHp(false);

    protected abstract void Fall();

    protected override void InitModules()
    {
        base.InitModules();
        hpComp.Init(LoadedModel!);
    }
}
