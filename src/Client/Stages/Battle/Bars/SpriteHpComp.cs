using Dizi.UI;

namespace Dizi.Game.Comp;

/// <summary>
/// The health bar of a unit whose model doesn't contain one. It comes from <see cref="UILevelBlood"/>. Without that window, there is no
/// bar.
/// </summary>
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
        if (bar == null) AcquireBar();
        bar.Alive?.UpdateBlood(owner.HpRatio);
        ShowHp(owner.HpRatio > 0);
    }

    /// <summary>Turns the bar white for a moment.</summary>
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

    void AcquireBar()
    {
        bar = UILevelBlood.Current?.GetOne(owner.IsOwn ? UILevelBlood.BloodType.Self : UILevelBlood.BloodType.Enemy);
        bar.Alive?.Target = anchor;
    }
}
