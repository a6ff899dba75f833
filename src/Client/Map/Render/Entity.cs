using Skeln.Act;
using Skeln.Map;

namespace Render;

/// <summary>
/// The visible part of an entity on the map. Its root is an empty actor; the models are attached to the root or placed next to it.
/// </summary>
public abstract class Entity : IMapLodChangeHandler
{
    const int MaxActionLod = 3;

    readonly HashSet<int> playingAudios = [];

    protected Entity(long id)
    {
        Id = id;
        RefreshInfo();
        Root = ActorMgr.CreateActor($"{id}", "", isAsync: false, useCache: false);
    }

    public long Id { get; }

    /// <summary>The data as of the last refresh; null if there was none in the cache.</summary>
    public EntityInfo? EntityInfo { get; private set; }

    public Actor Root { get; }

    public Transform? transform => Root.transform;

    /// <summary>The root's transform; null until <see cref="Load"/>.</summary>
    public Transform? UITop { get; protected set; }

    public Vector3 Position
    {
        get => Root.Position;
        set => Root.Position = value;
    }

    /// <summary>The object that is highlighted under the mouse.</summary>
    internal virtual SceneObject? Picture => Root.ActorNode;

    /// <summary>The position of the picture, which may differ from that of the entity.</summary>
    public virtual Vector3 VisualPosition => Position;

    /// <summary>Whether the player has hidden the entity. Its widget is then hidden as well.</summary>
    public virtual bool IsHiddenByPlayer => false;

    /// <summary>Whether the map is shown, and the entity is on or near the screen and close enough to see what it does.</summary>
    protected internal virtual bool IsInView =>
        WorldSwitchMgr.I.IsMapShown && MapMgr.CurrentLod <= MaxActionLod && !SCommon.IsOutScreenEx(MapMgr.MapCamera, Position);

    public bool Active
    {
        get => Root.IsActive;
        set => Root.SetActive(value);
    }

    /// <summary>Called once, right after the entity has been created.</summary>
    internal void Load()
    {
        UITop = transform;
        OnLoad();
        OnLodChange(MapMgr.CurrentLod, MapCameraMgr.currentCameraHeight);
        SetZoom(MapMgr.GetZoom());
        MapLodChangeRegistry.Register(this);
    }

    internal void Destroy()
    {
        MapLodChangeRegistry.Unregister(this);
        ClearAllAudios();
        OnDestroy();
        ActorMgr.DestroyActor(Root, useCache: false);
    }

    /// <summary>Shows the entity's current record. Called after <see cref="Load"/>, and when the record may have changed.</summary>
    public void Refresh()
    {
        RefreshInfo();
        if (EntityInfo != null) OnRefresh(EntityInfo);
    }

    public virtual void OnLodChange(int lod, float cameraHeight) { }

    public virtual void SetZoom(float zoom) { }

    /// <summary>Whether a tap on this point of the ground hits the entity's picture.</summary>
    public virtual bool IsHitBy(Vector3 ground) => false;

    public virtual void OnClick() { }

    /// <summary>Called when the player opens the map, which is silent while they are elsewhere.</summary>
    public virtual void OnMapShown() { }

    /// <summary>Called every frame.</summary>
    public virtual void Update(float deltaTime) { }

    public virtual void OnEnterBattle() { }
    public virtual void OnExitBattle() { }

    /// <summary>Attacks another entity on the map. By default, this is a volley from behind walls.</summary>
    public virtual void Attack(long target) => Perform("wall_volley", target);

    /// <summary>Makes the entity's leader use a skill on another entity.</summary>
    public virtual void CastSkill(int skillId, long target)
    {
        int actId = CH<CBattleSkill>.I(skillId)?.SkillAct ?? 0;
        if (CH<CSkillActList>.I(actId) is { } act) Perform(act.Name, target);
    }

    /// <summary>Called during a fight, with the remaining strength.</summary>
    public virtual void UpdateFight(long maxHp, long curHp) { }

    /// <summary>Called when the player selects a troop by its portrait or its line-up.</summary>
    public virtual void Select(bool playAudio) { }

    /// <summary>Plays a sound by its table row. Does nothing while the player isn't on the map.</summary>
    public int PlayAudio(int cfgId)
    {
        if (!WorldSwitchMgr.I.IsMapShown) return AudioManager.NotPlayed;

        int playing = GameAudio.PlayAudio(cfgId, Root.ActorNode);
        playingAudios.Add(playing);
        return playing;
    }

    public void StopAudio(int audioId)
    {
        if (playingAudios.Remove(audioId)) GameAudio.StopAudio(audioId);
    }

    public void ClearAllAudios()
    {
        foreach (int playing in playingAudios) GameAudio.StopAudio(playing);
        playingAudios.Clear();
    }

    /// <summary>Plays an act set from this entity to another one, if the player can see it.</summary>
    protected void Perform(string act, long target = 0)
    {
        if (!IsInView) return;

        ActMgr.StartActSet(
            act, SCommon.GetUniqueName("act_set_"), new Dictionary<string, string> { ["source"] = $"{Id}", ["target"] = $"{target}" });
    }

    protected abstract void OnLoad();
    protected abstract void OnRefresh(EntityInfo info);
    protected abstract void OnDestroy();

    void RefreshInfo() => EntityInfo = LMapEntityManager.I.GetEntityInfo(Id);
}
