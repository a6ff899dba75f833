using static Game.Sprite.SpriteConfig;
using SpriteHpComp = Dizi.Game.Comp.SpriteHpComp;

namespace Game.Sprite;

/// <summary>Somebody whom blows can fell. A bar shows what is left of the health.</summary>
public abstract class TMortal : TActor
{
    protected readonly SpriteHpComp hpComp;

    protected TMortal() => hpComp = AddSpriteComp<SpriteHpComp>();

    public override void Reset(Vector3 pos)
    {
        base.Reset(pos);
        hpComp.Reset();
    }

    /// <summary>Takes the blow, shows it, and falls with the last of the health.</summary>
    /// <param name="shown">The number to show instead; 0 for none.</param>
    public void TakeBlow(int amount, int color, bool isCrit, int shown)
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
