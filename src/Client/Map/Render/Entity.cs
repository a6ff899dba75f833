using Skeln.Act;
using Skeln.Map;

namespace Render;

/// <summary>
/// A thing on the map as it is seen. It is made, refreshed and destroyed by the module of its kind, never within an event. Its root is an
/// empty actor; the models hang below it or stand beside it.
/// </summary>
public abstract class Entity : IMapLodChangeHandler
{
    const int LastLodOfDeeds = 3;

    readonly HashSet<int> playingAudios = [];

    protected Entity(long id)
    {
        Id = id;
        Refetch();
        Root = ActorMgr.CreateActor($"{id}", "", isAsync: false, useCache: false);
    }

    public long Id { get; }

    /// <summary>The record as of the last refresh; null once the cache has forgotten it.</summary>
    public EntityInfo? EntityInfo { get; private set; }

    public Actor Root { get; }

    public Transform? transform => Root.transform;

    /// <summary>What follows it on the screen hangs here.</summary>
    public Transform? UITop { get; protected set; }

    public Vector3 Position
    {
        get => Root.Position;
        set => Root.Position = value;
    }

    /// <summary>What becomes lighter under the mouse.</summary>
    internal virtual SceneObject? Picture => Root.ActorNode;

    /// <summary>Where its picture stands: not always in its place.</summary>
    public virtual Vector3 Standing => Position;

    /// <summary>Whether the player has hidden the thing. Its widget is then hidden, too.</summary>
    public virtual bool IsSwitchedOff => false;

    /// <summary>Whether the player looks at the map, and is near enough to see what the thing does.</summary>
    protected internal virtual bool IsSeen =>
        WorldSwitchMgr.I.IsMapShown && MapMgr.CurrentLod <= LastLodOfDeeds && !SCommon.IsOutScreenEx(MapMgr.MapCamera, Position);

    public bool Active
    {
        get => Root.IsActive;
        set => Root.SetActive(value);
    }

    /// <summary>Called once, right after it was made.</summary>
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

    /// <summary>Called when the server has told something new of the thing.</summary>
    public void Refresh()
    {
        Refetch();
        if (EntityInfo != null) OnRefresh(EntityInfo);
    }

    public virtual void OnLodChange(int lod, float cameraHeight) { }

    public virtual void SetZoom(float zoom) { }

    /// <summary>Whether a tap that meets the ground there meets its picture.</summary>
    public virtual bool IsHitBy(Vector3 ground) => false;

    public virtual void OnClick() { }

    /// <summary>Called when the player is back at the map, which has been silent meanwhile.</summary>
    public virtual void OnMapShown() { }

    /// <summary>Called every frame.</summary>
    public virtual void Update(float deltaTime) { }

    public virtual void OnEnterBattle() { }
    public virtual void OnExitBattle() { }

    /// <summary>Strikes another thing on the map. From behind walls that is a volley.</summary>
    public virtual void Attack(long target) => Perform("wall_volley", target);

    /// <summary>Lets its leader use a skill on another thing on the map.</summary>
    public virtual void CastSkill(int skillId, long target)
    {
        int actId = CH<CBattleSkill>.I(skillId)?.SkillAct ?? 0;
        if (CH<CSkillActList>.I(actId) is { } act) Perform(act.Name, target);
    }

    /// <summary>Called in a fight, with what is left of its strength.</summary>
    public virtual void UpdateFight(long maxHp, long curHp) { }

    /// <summary>Called when it is chosen in a list: the camera goes along, and it does what a tap on it would do.</summary>
    public virtual void Select(bool playAudio) { }

    /// <summary>Plays a sound at its place. While the player isn't at the map, nothing is heard of that.</summary>
    public int PlayAudio(int cfgId)
    {
        if (!WorldSwitchMgr.I.IsMapShown) return AudioManager.Refused;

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

    /// <summary>Plays an act set from here to another thing, where somebody may see it.</summary>
    protected void Perform(string act, long target = 0)
    {
        if (!IsSeen) return;

        ActMgr.StartActSet(
            act, SCommon.GetUniqueName("act_set_"), new Dictionary<string, string> { ["source"] = $"{Id}", ["target"] = $"{target}" });
    }

    protected abstract void OnLoad();
    protected abstract void OnRefresh(EntityInfo info);
    protected abstract void OnDestroy();

    void Refetch() => EntityInfo = LMapEntityManager.I.GetEntityInfo(Id);
}
