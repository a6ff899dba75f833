namespace Dizi.Game.Comp;

/// <summary>Shows a unit's health: a soldier's only after a hit, a hero's all through the fight.</summary>
public abstract class HealthBarComp : UnitComp
{
    public abstract void Init(SceneObject model);
    public abstract void UpdateHp();
    public abstract void ShowHp(bool active);
    public virtual void Reset() => ShowHp(false);
}
