using Common.Cache;
using Skeln.Map;

namespace UI;

/// <summary>The portraits of all who fight on the map.</summary>
public sealed class UIFightHead : MapOverlay
{
    const string fightItemKey = "fightItemKey";

    readonly Dictionary<long, UITroopBattleState> troopStates = [];
    readonly List<(SceneObject Plate, Vector3 Place)> results = [];

    [PopupField("content")] SceneObject stateTemplateObj;
    [PopupField("result")] SceneObject resultTemplate;

    public static UIFightHead I => WndMgr.GetProxy<UIFightHead>() ?? WndMgr.AddProxy<UIFightHead>();

    public override string assetPath => "Map/ui4118FightHead";
    public override int PanelId { get; set; } = 37;

    /// <summary>Says over a troop how its fight has ended, and what it carries home.</summary>
    public void ShowResult(Vector3 place, bool isVictory, IReadOnlyList<TypIDVal> spoils)
    {
        const float seconds = 3.2f;
        const float aboveOrders = 310;
        if (!Active) return;

        var plate = resultTemplate.Clone(sceneObject);
        plate.Active = true;
        plate.Child(isVictory ? "Outcome/Won" : "Outcome/Lost").Active = true;
        RewardLook.ShowGains(plate.Child("Outcome/Spoils"), spoils);

        if (HasOrders(place))
            plate.Child("Outcome").RectTransform.AnchoredPosition += new Vector2(0, aboveOrders);
        Arrange(plate, place);

        results.Add((plate, place));
        NTimer.CountDown(seconds, () =>
        {
            results.Remove((plate, place));
            plate.Alive?.Destroy();
        });
    }

    /// <summary>Whether somebody fights at that point of a sheet, or reads there how it has ended.</summary>
    public bool IsAt(RectTransform sheet, Vector2 point)
    {
        foreach (var (_, place) in results)
            if (IsNear(place)) return true;
        foreach (long id in troopStates.Keys)
            if (RMapEntityManager.I.GetEntity(id) is { } fighter && IsNear(fighter.Standing)) return true;
        return false;

        bool IsNear(Vector3 place)
        {
            const float halfWidth = 290, halfHeight = 250, middle = 100;
            var away = point - UIHelper.LocalPoint(sheet, place, MapMgr.MapCamera);
            return MathF.Abs(away.X) < halfWidth && MathF.Abs(away.Y - middle) < halfHeight;
        }
    }

    /// <summary>Whether the player has the orders for a troop open there.</summary>
    static bool HasOrders(Vector3 place)
    {
        const float near = 3;
        return RMapEntityManager.I.Entities.Any(entity =>
            entity is EntityPlayerTroop { IsChosen: true } && Vector3.Distance(entity.Standing, place) < near);
    }

    internal Vector2 PointOf(Vector3 place) => UIHelper.WorldToUIPoint(canvas!, place, MapMgr.MapCamera!);

    protected override void OnLoad()
    {
        stateTemplateObj.Active = false;
        resultTemplate.Active = false;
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
        foreach (var (plate, place) in results)
            if (plate.Alive != null) Arrange(plate, place);

        List<long>? gone = null;
        foreach (var (id, state) in troopStates)
            if (!state.Follow(this, deltaTime)) (gone ??= []).Add(id);
        gone?.ForEach(Drop);
    }

    /// <summary>
    /// Puts a result over its place, but not under the buttons at the rims. Many spoils shrink until they fit between those.
    /// </summary>
    void Arrange(SceneObject plate, Vector3 place)
    {
        const float buttons = 275;
        var spoils = plate.Child("Outcome/Spoils").RectTransform;
        float rim = canvas!.RectTransform.Rect.Width / 2;
        float room = rim - buttons;
        float half = spoils.Rect.Width / 2;
        spoils.LocalScale = new(half > room ? room / half : 1);

        var point = PointOf(place);
        float free = Math.Max(0, room - half);
        bool isOnScreen = MathF.Abs(point.X) <= rim;
        if (isOnScreen) point.X = Math.Clamp(point.X, -free, free);
        plate.RectTransform.AnchoredPosition = point;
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
