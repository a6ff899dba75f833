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
        const float seconds = 3.2f, aboveOrders = 310;
        if (!Active) return;

        var result = resultTemplate.Clone(sceneObject);
        result.Active = true;
        results.Add((result, place));
        result.Child(isVictory ? "Outcome/Won" : "Outcome/Lost").Active = true;
        if (HasOrders(place))
            result.Child("Outcome").RectTransform.AnchoredPosition += new Vector2(0, aboveOrders);

        var row = result.Child("Outcome/Spoils");
        RewardLook.List(row, spoils);
        result.RectTransform.AnchoredPosition = PlaceOf(result, place);
        NTimer.CountDown(seconds, () =>
        {
            results.Remove((result, place));
            result.Alive?.Destroy();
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

    protected override void OnLoad() => stateTemplateObj.Active = resultTemplate.Active = false;

    protected override void RegisterEvent() => RegisterEvent(TEventType.EntityUpdate, UpdateEntity);

    protected override void OnMapShown(bool shown)
    {
        if (shown)
            foreach (var troop in LMapEntityManager.I.GetFightTroop().Values.ToArray()) UpdateEntity(troop);
        else
            foreach (long id in troopStates.Keys.ToArray()) Drop(id);
    }

    protected override void Follow(float deltaTime)
    {
        foreach (var (plate, place) in results)
            if (plate.Alive != null) plate.RectTransform.AnchoredPosition = PlaceOf(plate, place);

        List<long>? gone = null;
        foreach (var (id, state) in troopStates)
            if (!state.Follow(this, deltaTime)) (gone ??= []).Add(id);
        gone?.ForEach(Drop);
    }

    /// <summary>
    /// Where a result stands without reaching under the buttons at the rims. Many spoils shrink until they fit between those.
    /// </summary>
    Vector2 PlaceOf(SceneObject plate, Vector3 place)
    {
        const float buttons = 275;
        var point = PointOf(place);
        var spoils = plate.Child("Outcome/Spoils").RectTransform;
        float rim = canvas!.RectTransform.Rect.Width / 2;
        float room = rim - buttons;
        float half = spoils.Rect.Width / 2;
        spoils.LocalScale = new(half > room ? room / half : 1);

        float free = Math.Max(0, room - half);
        return MathF.Abs(point.X) > rim ? point : point with { X = Math.Clamp(point.X, -free, free) };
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

/// <summary>
/// Somebody who fights: a portrait in an arc that shows what is left of them. It stands behind them, as seen from the opponent.
/// </summary>
public sealed class UITroopBattleState : UIWidgetBase
{
    const string Head = "cont_head/sp_head_di/";

    /// <summary>How much of its ring a full arc covers.</summary>
    const float hpFillAmountLimit = .57f;

    const float ArrowOffset = 200;
    const float FlashScale = .1f;
    const float UseTime = 1, FlashSeconds = .3f, TrailSeconds = .5f;

    /// <summary>A foe's red would be lost on the dark plate of the name.</summary>
    const string Mine = "1be145", Foe = "e33535", FoeName = "fb9b9e";

    readonly EntityInfo entityInfo;
    readonly Image strength, trail, flash;
    readonly bool isOwn;

    /// <summary>How much of the arc is full when the fight begins: earlier fights may have worn a guard down.</summary>
    readonly float soundShare;

    [PopupField("cont_head")] RectTransform head;
    [PopupField("sp_arrow")] Image arrow;
    [PopupField(Head + "sp_head")] Image portrait;
    [PopupField("cont_head/sp_name_di")] SceneObject namePlate;
    [PopupField("cont_head/sp_name_di/lab_name")] Text name;
    [PopupField("cont_head/sp_name_di/lab_num")] Text number;

    /// <summary>In seconds.</summary>
    float sinceStart, sinceBlow = TrailSeconds;

    /// <summary>How much of the arc was full before the last blow.</summary>
    float trailFrom;

    public UITroopBattleState(SceneObject root, EntityInfo entity) : base(root)
    {
        entityInfo = entity;
        isOwn = entity.IsPlayerSelfOwned;
        soundShare = entity.NpcTroop is { } band && TableSet.Current.MonsterPower(band.npcTroopID, band.level) is > 0 and var full
            ? Math.Clamp((float)band.power / full, 0, 1)
            : 1;
        string side = Head + (isOwn ? "sp_xuetiao_green" : "sp_xuetiao_red");
        strength = root.Get<Image>(side);
        trail = root.Get<Image>(side + "_bg");
        flash = root.Get<Image>(side + "_fg");
        Dress();
    }

    /// <summary>False once the one who fights is gone. Who isn't shown yet will be in a moment.</summary>
    internal bool Follow(UIFightHead layer, float deltaTime)
    {
        var fighter = RMapEntityManager.I.GetEntity(entityInfo.ID);
        rootObj.Active = fighter != null;
        if (fighter == null) return LMapEntityManager.I.GetFightTroop().ContainsKey(entityInfo.ID);

        // While the player has its orders open, they stand where the name would be.
        namePlate.Active = fighter is not EntityPlayerTroop { IsChosen: true };

        var place = layer.PointOf(fighter.Standing);
        rootObj.RectTransform.AnchoredPosition = place;

        var opponent = RMapEntityManager.I.GetEntity(entityInfo.TargetId());
        StepAside(opponent == null ? default : place - layer.PointOf(opponent.Standing), deltaTime);
        PointAtFighter(opponent != null);

        ShowBlow(deltaTime);
        return true;
    }

    /// <summary>Moves the portrait away from the opponent, so that both portraits are seen.</summary>
    void StepAside(Vector2 way, float deltaTime)
    {
        var aside = way == default ? default : Vector2.Normalize(way) * ArrowOffset;
        sinceStart += deltaTime;
        head.AnchoredPosition = Vector2.Lerp(head.AnchoredPosition, aside, Math.Min(1, sinceStart / UseTime));
    }

    /// <summary>The portrait has a tip on the side where the one who fights stands.</summary>
    void PointAtFighter(bool shown)
    {
        const float portraitHeight = 70, figureHeight = 40, rim = 88;
        arrow.SceneObject.Active = shown;
        var middle = head.AnchoredPosition + new Vector2(0, portraitHeight);
        var way = Vector2.Normalize(new Vector2(0, figureHeight) - middle);
        arrow.RectTransform.AnchoredPosition = middle + way * rim;
        arrow.RectTransform.LocalEuler = new(0, 0, float.RadiansToDegrees(MathF.Atan2(way.X, -way.Y)));
    }

    void Dress()
    {
        foreach (string part in (ReadOnlySpan<string>)["", "_bg", "_fg"])
        {
            rootObj.Child($"{Head}sp_xuetiao_green{part}").Active = isOwn;
            rootObj.Child($"{Head}sp_xuetiao_red{part}").Active = !isOwn;
        }

        strength.Fill = trail.Fill = hpFillAmountLimit * soundShare;
        flash.Fill = 0;
        rootObj.Child(Head + "Overlay_self").Active = isOwn;
        rootObj.Child(Head + "Overlay_enemy").Active = !isOwn;

        number.Value = "";
        head.AnchoredPosition = default;
        ShowName();
        ShowPortrait();
        rootObj.Child("cont_head/sp_head_di").OnClick(() =>
        {
            if (!RMap.IsPlacing) RMapEntityManager.I.GetEntity(entityInfo.ID)?.OnClick();
        });
    }

    /// <summary>Green for the player's own and red for who fights them. The tip of the portrait has the same colour.</summary>
    void ShowName()
    {
        string owner = entityInfo.GetOwnerName();
        if (isOwn)
        {
            name.Value = ColorText.FormatColorText(owner, Mine);
            arrow.Color = Color.Parse(Mine);
        }
        else if (entityInfo.IsEnemy())
        {
            name.Value = ColorText.FormatColorText(owner, FoeName);
            arrow.Color = Color.Parse(Foe);
        }
        else
        {
            name.Value = UIHelper.PlainName(owner);
            arrow.Color = Color.White;
        }
    }

    /// <summary>Shows the one who leads; over a city, and over those who defend it, its owner.</summary>
    void ShowPortrait()
    {
        var city = LMapEntityManager.I.GetEntityInfo(entityInfo.PlayerTroop?.defendCityId ?? 0);
        var heroes = entityInfo.PlayerTroop?.heros ?? entityInfo.NpcTroop?.heros;
        int leader = heroes is [var first, ..] ? first.cfgID : entityInfo.RallyTroop?.GetRallyTroopHeroCfgId() ?? 0;
        bool isGiant = entityInfo.NpcTroop is { Type: not NpcType.Classic };
        if (city == null && !isGiant && CH<CR8Hero>.I(leader) is { } hero)
            portrait.Picture = ResourceMgr.LoadSprite($"Art/{hero.BattleIcon}");
        else
            UIHelper.SetImage(portrait, (city ?? entityInfo).GetOwnerAvatarDisplayKey(), "PlayerHead");
    }

    [PopupEvent(TEventType.EntityHpMp)]
    void OnEntityHpMp(long id, long most, long left)
    {
        if (id != entityInfo.ID || most <= 0) return;

        // Monsters aren't counted, and strangers don't tell how many they are.
        bool isKnown = isOwn || entityInfo.RallyTroop?.ContainsPlayerSelfTroop == true;
        if (entityInfo.NpcTroop == null) number.Value = isKnown ? $"{left}" : "????";

        flash.Fill = trailFrom = trail.Fill;
        strength.Fill = hpFillAmountLimit * soundShare * Math.Max(0, (float)left / most);
        sinceBlow = 0;
    }

    void ShowBlow(float deltaTime)
    {
        if (sinceBlow >= TrailSeconds) return;

        sinceBlow += deltaTime;
        trail.Fill = float.Lerp(trailFrom, strength.Fill, Math.Min(1, sinceBlow / TrailSeconds));
        float share = Math.Min(1, sinceBlow / FlashSeconds);
        flash.Color = Color.White with { A = 1 - share };
        flash.Transform.LocalScale = new(1 + FlashScale * share);
    }
}
