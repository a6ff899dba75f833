namespace Dizi.Game.Comp;

/// <summary>Base class of the components that show a unit's health.</summary>
public abstract class HealthBarComp : UnitComp
{
    public abstract void Init(SceneObject model);
    public abstract void UpdateHp();
    public abstract void ShowHp(bool active);
    public virtual void Reset() => ShowHp(false);
}
