using Common.Cache;
using Skeln.Map;

namespace UI;

/// <summary>Portraits of all troops that are fighting on the map, and the results of fights that have ended.</summary>
public sealed class UIFightHead : MapOverlay
{
    const string fightItemKey = "fightItemKey";

    readonly Dictionary<long, UITroopBattleState> troopStates = [];

    [PopupField("content")] SceneObject stateTemplateObj;
    [PopupField("result")] SceneObject resultTemplate;

    FightResults results = null!;

    public static UIFightHead I => WndMgr.GetProxy<UIFightHead>() ?? WndMgr.AddProxy<UIFightHead>();

    public override string assetPath => "Map/ui4118FightHead";
    public override int PanelId { get; set; } = 37;

    /// <summary>Shows the result of a fight above a troop, with its loot.</summary>
    public void ShowResult(Vector3 place, bool isVictory, IReadOnlyList<TypIDVal> spoils)
    {
        if (Active) results.Show(place, isVictory, spoils);
    }

    /// <summary>Whether a fight or its result is shown at this point of a UI element.</summary>
    public bool IsAt(RectTransform sheet, Vector2 point)
    {
        if (results.IsAt(sheet, point)) return true;

        foreach (long id in troopStates.Keys)
            if (RMapEntityManager.I.GetEntity(id) is { } fighter && IsNear(fighter.VisualPosition, sheet, point)) return true;
        return false;
    }

    /// <summary>Whether a point of a UI element is covered by what is displayed above a world position.</summary>
    internal static bool IsNear(Vector3 place, RectTransform sheet, Vector2 point)
    {
        const float halfWidth = 290, halfHeight = 250, middle = 100;
        var away = point - UIHelper.LocalPoint(sheet, place, MapMgr.MapCamera);
        return MathF.Abs(away.X) < halfWidth && MathF.Abs(away.Y - middle) < halfHeight;
    }

    internal Vector2 PointOf(Vector3 place) => UIHelper.WorldToUIPoint(canvas!, place, MapMgr.MapCamera!);

    protected override void OnLoad()
    {
        stateTemplateObj.Active = false;
        resultTemplate.Active = false;
        results = new FightResults(this, resultTemplate);
    }

    protected override void RegisterEvent() => RegisterEvent(TEventType.EntityUpdate, UpdateEntity);

    protected override void OnMapShown(bool shown)
    {
        if (shown)
        {
            foreach (var troop in LMapEntityManager.I.GetFightTroop().Values.ToArray()) UpdateEntity(troop);
        }
        else
        {
            foreach (long id in troopStates.Keys.ToArray()) Drop(id);
        }
    }

    protected override void Follow(float deltaTime)
    {
        results.Follow();

        List<long>? removedIds = null;
        foreach (var (id, state) in troopStates)
            if (!state.Follow(this, deltaTime)) (removedIds ??= []).Add(id);
        removedIds?.ForEach(Drop);
    }

    void UpdateEntity(EntityInfo entity)
    {
        if (!Active) return;

        if (!entity.IsInBattle())
        {
            Drop(entity.ID);
            return;
        }

        if (troopStates.ContainsKey(entity.ID)) return;
        if (ObjectPoolManager.I.Spawn(PanelId, fightItemKey, stateTemplateObj, maxCount: int.MaxValue) is not { } free) return;

        free.go.SetParent(sceneObject, keepPlace: false);
        free.go.Active = true;
        troopStates[entity.ID] = new(free.go, entity);
    }

    void Drop(long id)
    {
        if (!troopStates.Remove(id, out var state)) return;

        var head = state.rootObj;
        state.Destroy();
        ObjectPoolManager.I.Recycle(PanelId, fightItemKey, head);
    }
}
