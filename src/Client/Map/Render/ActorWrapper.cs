using Skeln.Act;

namespace Render;

/// <summary>
/// A model on the map that is loaded when it is first needed. Remembers whether it should be visible, and carries effects.
/// </summary>
public class ActorWrapper(long id, string name)
{
    /// <summary>The scale of a shield per unit of the radius that it covers.</summary>
    public const float SHIELD_EFFECT_SCALE_UNIT = .23333333f;

    const string ShieldKey = "wall_shield";

    readonly Dictionary<string, Effect> effectMap = [];

    public long Id => id;
    public string Name => name;

    /// <summary>"" for a wrapper without its own model.</summary>
    public virtual string AssetPath => "";

    public virtual bool IsAsyncLoad => true;

    /// <summary>Whether to use a cached model if there is one, and to cache the model when it is no longer needed.</summary>
    public virtual bool IsUseCache => false;

    public Actor? Actor { get; private set; }

    /// <summary>True as soon as loading has started. The model may arrive later.</summary>
    public bool IsLoaded => Actor != null;

    public bool Active { get; private set; }

    public Vector3 Position
    {
        get => Actor?.Position ?? default;
        set => Actor?.Position = value;
    }

    public void Load()
    {
        if (IsLoaded) return;

        Actor = ActorMgr.CreateActor(Name, AssetPath, IsAsyncLoad, IsUseCache);
        if (Actor.Model.Alive != null)
            OnLoaded();
        else
            Actor.OnAssetLoad = _ => OnLoaded();
        SetActive(Active);
    }

    public void Destroy()
    {
        foreach (var effect in effectMap.Values) EffectManager.I.RemoveEffect(effect.GId, destroy: false);
        effectMap.Clear();

        Active = false;
        ActorMgr.DestroyActor(Actor, IsUseCache);
        Actor = null;
        OnDestroyed();
    }

    public void SetActive(bool active)
    {
        Active = active;
        Actor?.SetActive(active);
    }

    public virtual void Refresh() { }

    /// <param name="autoReleaseTime">Seconds after which the effect ends; 0 to keep it.</param>
    /// <param name="childName">The part of the model to attach the effect to; "" for the model itself.</param>
    /// <param name="key">Needed to remove the effect. If the key is already in use, nothing is added.</param>
    public Effect? AddEffectById(int effectId, float autoReleaseTime, string childName, string key)
    {
        if (Actor?.ActorNode.Alive is not { } node || effectMap.ContainsKey(key)) return null;
        if (EffectManager.I.CreateEffect(effectId, autoReleaseTime) is not { } effect) return null;

        effect.DestroyCallback = () => effectMap.Remove(key);
        effect.Parent = Actor.FindInModel(childName).Alive ?? node;
        effect.LocalPosition = default;
        effectMap[key] = effect;
        return effect;
    }

    public void RemoveEffectByKey(string key, bool destroy)
    {
        if (effectMap.Remove(key, out var effect)) EffectManager.I.RemoveEffect(effect.GId, destroy);
    }

    /// <param name="scale">The scale of the shield's model; null to remove the shield.</param>
    public void ShowShield(float? scale)
    {
        if (scale is not { } size)
        {
            RemoveEffectByKey(ShieldKey, destroy: false);
            return;
        }

        AddEffectById(EffectEnum.CityShield, 0, "", ShieldKey);
        effectMap.GetValueOrDefault(ShieldKey)?.LocalScale = new(size);
    }

    /// <summary>Called when the model has been loaded.</summary>
    protected virtual void OnLoaded() { }

    protected virtual void OnDestroyed() { }
}
