using Dizi.UI;

namespace Dizi.Game.Comp;

/// <summary>A soldier's bar. It is borrowed from <see cref="UILevelBlood"/> at the first hit; without that window there is none.</summary>
public sealed class SpriteHpComp : HealthBarComp
{
    SceneObject? anchor;
    LevelBlood? bar;

    public override void Init(SceneObject model)
    {
        OnRemove();
        anchor = model.FindChild("Anim/HpPos") ?? model;
    }

    public override void UpdateHp()
    {
        if (bar == null) Borrow();
        bar.Alive?.UpdateBlood(owner.HpRatio);
        ShowHp(owner.HpRatio > 0);
    }

    /// <summary>Turns the bar white for a moment. Only the merge field does so: few enough are hit there at a time.</summary>
    public void Flash() => bar.Alive?.Flash();

    public override void ShowHp(bool active)
    {
        if (active)
            bar.Alive?.Show();
        else
            bar.Alive?.Hide();
    }

    public override void OnRemove()
    {
        if (bar != null) UILevelBlood.Current?.RemoveOne(bar, bar.Type);
        bar = null;
    }

    void Borrow()
    {
        bar = UILevelBlood.Current?.GetOne(owner.IsOwn ? UILevelBlood.BloodType.Self : UILevelBlood.BloodType.Enemy);
        bar.Alive?.Target = anchor;
    }
}
