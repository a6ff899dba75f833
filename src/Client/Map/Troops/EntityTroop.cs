using G4;
using Skeln.Map;

namespace Render;

/// <summary>Troops on the map. From near they are figures; a little higher up their widgets tell of them.</summary>
public abstract class EntityTroopBase(long id) : Entity(id)
{
    /// <summary>Up to here figures are seen.</summary>
    protected const int FarthestNearLod = 3;

    /// <summary>How far apart those who fight stand.</summary>
    const float FightingDistance = 5;

    /// <summary>In seconds: the figures grow out of the ground as the camera comes down, and shrink into it as that rises.</summary>
    const float GrowthTime = .17f;

    protected const int ClickSound = 15220030;

    static readonly Vector2 size = new(4.4f, 3.4f), giantSize = new(11, 12);

    SceneObject? figuresRoot;
    Vector3 lastDirection = -Vector3.UnitX;
    (int Hero, int Soldiers, int DragonLevel, string Cloth) shown = (-1, 0, 0, "");
    bool inBattleState;

    /// <summary>0 to 1.</summary>
    float grown;

    /// <summary>Its figures.</summary>
    public Troop TroopController { get; private set; } = null!;

    public override Vector3 Standing => Position + (figuresRoot.Alive?.Transform.LocalPosition ?? default);

    public bool IsFighting => EntityInfo?.IsInBattle() == true;

    /// <summary>In peace, and in a fight.</summary>
    protected virtual (string Peace, string Fight) TroopFormation => ("PlayerTroopMarch", "PlayerTroopAttack");

    protected virtual FormationType FormationType => FormationType.PlayerTroopSolo;

    protected abstract string Cloth { get; }

    /// <summary>The pictures of somebody who stands there alone; null for a hero with soldiers.</summary>
    protected virtual string? Giant => null;

    protected abstract (int Hero, IReadOnlyList<TroopSoldier> Soldiers) Members(EntityInfo info);

    /// <summary>It is in a building or at work in one, where nobody sees it.</summary>
    protected virtual bool IsInside => false;

    bool AreFiguresSeen => MapMgr.CurrentLod <= FarthestNearLod && !IsInside;

    protected internal override bool IsSeen => !IsInside && base.IsSeen;

    public override bool IsHitBy(Vector3 ground)
    {
        if (!AreFiguresSeen) return false;

        var place = ground - Standing;
        var picture = Giant == null ? size : giantSize;
        return MathF.Abs(place.X) <= picture.X / 2 && place.Z >= -1.4f && place.Z <= picture.Y;
    }

    public override void SetZoom(float zoom) =>
        figuresRoot.Alive?.Transform.LocalScale = new(grown * TroopController.GetTroopUnitScale(MapCameraMgr.currentCameraHeight));

    public override void Update(float deltaTime)
    {
        Grow(deltaTime / GrowthTime);
        if (figuresRoot.Alive is { Active: true }) TroopController.Update(deltaTime);
    }

    public override void Attack(long target)
    {
        if (!IsSeen || RMapEntityManager.I.GetEntity(target) is not { } opponent) return;

        Face(opponent.Position - Position, marches: false);
        TroopController.Attack(target, opponent.Standing - Standing);
        (opponent as EntityTroopBase)?.TroopController.UnderAttack();
    }

    /// <summary>Only one kind of its soldiers strikes, and only at one kind of another troop. Each is named by a row.</summary>
    public void Attack(int soldierId, long target, int targetSoldierId)
    {
        if (!IsSeen || RMapEntityManager.I.GetEntity(target) is not EntityTroopBase opponent) return;
        if (CH<CSoldier>.I(soldierId) is not { } own || CH<CSoldier>.I(targetSoldierId) is not { } other) return;

        Face(opponent.Position - Position, marches: false);
        TroopController.Attack(own.Category, opponent.TroopController, other.Category);
    }

    /// <summary>Where its soldiers of that row stand who haven't fallen.</summary>
    public List<Vector3> GetSoldierPositions(int soldierId) =>
    [
        .. from soldier in TroopController.GetAllSoldiers() where !soldier.IsDead && soldier.SoldierId == soldierId select soldier.Position,
    ];

    public override void CastSkill(int skillId, long target)
    {
        base.CastSkill(skillId, target);
        TroopController.CastSkill();
    }

    public override void UpdateFight(long maxHp, long curHp)
    {
        if (maxHp > 0) TroopController.CheckSoldierDead((float)curHp / maxHp);
    }

    public void ShowVictoryEffect(IReadOnlyList<TypIDVal> spoils)
    {
        UIFightHead.I.ShowResult(Standing, isVictory: true, spoils);
        TroopController.Cheer();
        Perform("s_victory");
    }

    public void ShowDefeatEffect()
    {
        UIFightHead.I.ShowResult(Standing, isVictory: false, []);
        Perform("s_defeat");
    }

    /// <summary>Beaten by the player: the dust stays when it is gone.</summary>
    public void Fall()
    {
        TroopController.CheckSoldierDead(0);
        Perform("s_defeat");
    }

    /// <summary>Nobody is left who could fight.</summary>
    public void ShowRetreatEffect() => Perform("s_retreat");

    /// <summary>Where a troop that fights looks, or null.</summary>
    protected Vector3? WayToOpponent() =>
        IsFighting && LMapEntityManager.I.GetEntityInfo(EntityInfo!.TargetId()) is { } opponent
            ? opponent.Position - EntityInfo.Position
            : null;

    protected override void OnLoad()
    {
        Position = EntityInfo?.Position ?? default;
        figuresRoot = new SceneObject("Figures", Root.ActorNode) { Active = false };
        TroopController = new Troop(Id, figuresRoot);
        Grow(1);
        UIMapWidgets.Instance.AddWidget(this, isForce: false);
    }

    protected override void OnRefresh(EntityInfo info)
    {
        bool isFighting = IsFighting;
        TroopController.SetFormation(isFighting ? TroopFormation.Fight : TroopFormation.Peace);
        SetZoom(MapMgr.GetZoom());
        CreateTroopUnit(info);
        if (inBattleState && !isFighting) TroopController.Restore();
        inBattleState = isFighting;
    }

    protected override void OnDestroy()
    {
        TroopController.Destroy();
        UIMapWidgets.Instance.RemoveWidget(Id);
    }

    protected void Face(Vector3 direction, bool marches)
    {
        if (direction.XZ.LengthSquared() > .001f) lastDirection = direction;
        TroopController.Face(lastDirection, marches);
    }

    void Grow(float step)
    {
        float wanted = AreFiguresSeen ? 1 : 0;
        if (grown == wanted) return;

        grown = Math.Clamp(grown + (wanted > grown ? step : -step), 0, 1);
        figuresRoot.Alive?.Active = grown > 0;
        SetZoom(MapMgr.GetZoom());
    }

    /// <summary>Steps back from an opponent in whose place it stands.</summary>
    protected void KeepDistance(Vector3? wayToOpponent)
    {
        bool isTooNear = wayToOpponent is { } way && way.Length() < FightingDistance;
        figuresRoot.Alive?.Transform.LocalPosition = isTooNear ? wayToOpponent!.Value - lastDirection.Unit * FightingDistance : default;
    }

    /// <summary>Who fell in a fight is still there until it is over.</summary>
    void CreateTroopUnit(EntityInfo info)
    {
        var (hero, soldiers) = Members(info);
        var figures = DisplaySoldiers(soldiers);
        var members = (hero, figures.Length, info.owner?.dragonLevel ?? 0, Cloth);
        if (members == shown || (inBattleState && shown.Hero >= 0)) return;

        bool isFirst = shown.Hero < 0;
        shown = members;
        if (Giant is { } giant)
            TroopController.CreateGiant(giant);
        else
            TroopController.CreateTroop(hero, figures, shown.Cloth, shown.DragonLevel);
        TroopController.Face(WayToOpponent() ?? lastDirection, marches: false);
        TroopController.Appear(isFirst && HasJustSetOut(info));
    }

    static bool HasJustSetOut(EntityInfo info)
    {
        const int milliseconds = 2000;
        return info.IsMoving && GameTime.Time - info.GetPathStartTime() < milliseconds;
    }

    /// <summary>The kinds of the figures, the largest group first, and those more than once while there is room.</summary>
    int[] DisplaySoldiers(IReadOnlyList<TroopSoldier> soldiers)
    {
        var groups = soldiers.Where(group => group.curNum > 0).OrderByDescending(group => group.curNum).ToArray();
        if (groups.Length == 0) return [];

        int count = FormationUtils.GetDisplayCount(FormationType, groups.Sum(group => group.curNum));
        return [.. Enumerable.Range(0, count).Select(index => groups[index % groups.Length].cfgID)];
    }
}

/// <summary>A player's troop. It walks its way by itself; the server only says when it set out.</summary>
public class EntityPlayerTroop(long id) : EntityTroopBase(id)
{
    /// <summary>The troop that the camera follows, if it follows one.</summary>
    static long followed;

    SceneObject? selection, dust;
    bool isDrawn;

    protected override string Cloth => MapOwner.Of(EntityInfo);

    protected override (string Peace, string Fight) TroopFormation => IsEscort
        ? ("PlayerTroopConvoy", "PlayerTroopConvoy")
        : base.TroopFormation;

    /// <summary>Who plunders a relay stays outside.</summary>
    protected override bool IsInside =>
        EntityInfo?.PlayerTroop is { } troop && (troop.IsInside || troop is { IsGathering: true, IsPlunderRelay: false });

    /// <summary>Soldiers without a leader, on both sides of a convoy.</summary>
    protected bool IsEscort => EntityInfo?.Activity is { IsDefendConvoy: true };

    /// <summary>The player draws it to a new target.</summary>
    public bool IsDrawn
    {
        set
        {
            isDrawn = value;
            ShowRing();
        }
    }

    /// <summary>The player looks at what can be ordered about it.</summary>
    public bool IsChosen { get; private set; }

    public void ShowTroopSelectedEffect(bool shown)
    {
        IsChosen = shown;
        ShowRing();
    }

    /// <summary>On the ground, as long as the player deals with the troop.</summary>
    void ShowRing()
    {
        bool isWanted = IsChosen || isDrawn;
        if (isWanted == (selection.Alive != null)) return;

        selection.Alive?.Destroy();
        selection = isWanted ? ResourceMgr.LoadSceneObject("Assets/q5/Res/Effect/template/Selected_ring.template") : null;
        selection.Alive?.SetParent(Root.ActorNode, keepPlace: false);
        PlaceSelection();
    }

    /// <summary>Where it gathers or defends; null while it is out for itself.</summary>
    Entity? Host => EntityInfo?.PlayerTroop switch
    {
        { IsGathering: true } troop => RMapEntityManager.I.GetEntity(troop.gather.gatherID),
        { IsDefended: true } troop => RMapEntityManager.I.GetEntity(troop.defend.ID),
        _ => null,
    };

    public override void OnClick()
    {
        if (Host is { } host)
        {
            host.OnClick();
            return;
        }

        GameAudio.PlayAudio(ClickSound);
        WndMgr.Show<UIPlayerTroopPopup>(new UIPopMovingBaseData { EntityId = Id });
    }

    /// <summary>The camera goes along until the player takes it.</summary>
    public override void Select(bool playAudio)
    {
        if (Host is { } host)
        {
            host.OnClick();
            return;
        }

        const float catchSeconds = .1f;
        MapCameraMgr.StartFollowTarget(Position.X, Position.Z, catchSeconds);
        followed = Id;
        OnClick();
    }

    public override void Update(float deltaTime)
    {
        if (EntityInfo is { } info && GuideOf(info) is { IsMoving: true } guide) Walk(guide);
        base.Update(deltaTime);
    }

    protected override (int, IReadOnlyList<TroopSoldier>) Members(EntityInfo info) =>
        (info.PlayerTroop?.heros is [var leader, ..] && !IsEscort ? leader.cfgID : 0, info.PlayerTroop?.soldiers ?? []);

    protected override void OnRefresh(EntityInfo info)
    {
        base.OnRefresh(info);
        Position = GuideOf(info).PlaceOnTheWay(GameTime.Time, out var direction);

        // Whoever is no friend may be coming to attack.
        string road = Cloth == "other" ? "foe" : Cloth;
        if (direction != default && info is { IsFollowing: false, Activity.IsDefended: false })
            MarchLineManager.I.CreateLine(Id, info.GetMovingPath([]), road);
        else
            MarchLineManager.I.RemoveLine(Id);

        var way = WayToOpponent();
        Face(way ?? direction, marches: direction != default);
        if (direction == default) ShowDust(false, direction);
        KeepDistance(way);
        PlaceSelection();
    }

    /// <summary>Who defends something that moves goes its way.</summary>
    static EntityInfo GuideOf(EntityInfo info) =>
        info.Activity is { IsDefended: true, defend.ID: var defended }
        && LMapEntityManager.I.GetEntityInfo(defended) is { IsMoving: true } guide ? guide : info;

    void PlaceSelection() => selection.Alive?.Transform.LocalPosition = Standing - Position;

    void Walk(EntityInfo info)
    {
        Position = info.PlaceOnTheWay(GameTime.Time, out var direction);
        if (followed == Id) MapCameraMgr.UpdateFollowTarget(Position.X, Position.Z);
        bool hasArrived = direction == default;
        Face(direction, marches: !hasArrived);
        ShowDust(!hasArrived && MapMgr.CurrentLod < FarthestNearLod, direction);

        var move = info.position.move;
        if (hasArrived)
            MarchLineManager.I.RemoveLine(Id);
        else
            MarchLineManager.I.SetMarchedPercent(Id, (GameTime.Time - move.startTime) / (float)Math.Max(1, move.endTime - move.startTime));
    }

    /// <summary>Feet on the way stir it up, and it stays behind them.</summary>
    void ShowDust(bool shown, Vector3 direction)
    {
        const float distance = 1.9f;
        if (shown && dust == null)
        {
            string whose = Cloth == "mine" ? "_mine" : "";
            dust = ResourceMgr.LoadSceneObject($"Assets/q5/Res/Effect/template/march_dust{whose}.template");
            dust.Alive?.SetParent(Root.ActorNode, keepPlace: false);
        }
        if (dust == null) return;

        dust.Active = shown;
        if (shown) dust.Transform.LocalPosition = direction.Unit * -distance;
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        if (followed == Id) MapCameraMgr.StopFollowTarget();
        MarchLineManager.I.RemoveLine(Id);
    }
}

/// <summary>A band of monsters before its tents.</summary>
public sealed class EntityNpcTroop(long id) : EntityTroopBase(id), IEntityShowFilter
{
    const int LodOfIcon = 4;

    /// <summary>In a fight monsters strike between the blows of their opponents.</summary>
    const float SecondsToAnswer = .8f;

    SceneObject? den, sign;

    public bool IsEntityShowFilter { set => Active = value; }

    public override bool IsSwitchedOff => !Active;

    protected override string Cloth => "monster";

    protected override (string, string) TroopFormation => ("NPCTroopNormal", "NPCTroopAttack");

    protected override FormationType FormationType =>
        LMapEntityNpcTroop.IsNpcBoss(Id) ? FormationType.NpcTroopBoss : FormationType.NpcTroop;

    /// <summary>What it takes a rally to beat stands there by itself. Its face and its figure have the same name.</summary>
    protected override string? Giant => EntityInfo?.NpcTroop is { Type: not NpcType.Classic } troop
        ? CH<CDisplayKey>.I(CH<CR8NpcTroopClass>.I(troop.npcTroopID)?.DisplayKey ?? 0)?.Icon.Split('/')[^1]
        : null;

    /// <summary>From higher up its sign is tapped, which keeps its size on the screen.</summary>
    public override bool IsHitBy(Vector3 ground)
    {
        const float signPixels = 45;
        if (!Active) return false;
        if (MapMgr.CurrentLod != LodOfIcon) return base.IsHitBy(ground);

        return Vector3.Distance(ground, Position) < signPixels * LodScale.UnitsPerPixel(MapCameraMgr.currentCameraHeight);
    }

    public override void OnClick()
    {
        GameAudio.PlayAudio(ClickSound);
        RMap.LookAt(Position, Open);
    }

    public override void Attack(long target)
    {
        if (!IsFighting)
        {
            base.Attack(target);
            return;
        }

        NTimer.CountDown(SecondsToAnswer, () =>
        {
            if (IsFighting && RMapEntityManager.I.GetEntity(Id) == this) base.Attack(target);
        });
    }

    /// <summary>What is too strong for one line-up has windows of its own.</summary>
    void Open()
    {
        if (EntityInfo?.NpcTroop is not { } troop || CH<CR8NpcTroopClass>.I(troop.npcTroopID) is not { } row) return;

        if (troop.Type == NpcType.SummonBoss)
            PopupManager.I.ShowPanel<UIBattleSummonMonsterPop>(
                new UIBattleSummonMonsterData { entityId = Id, endTime = troop.deadline, config = row });
        else if (troop.Type == NpcType.DragonBossGuard)
            PopupManager.I.ShowPanel<UIDragonNestGuardPopup>(new UIDragonNestGuardPopupData { entityId = Id, config = row });
        else if (troop.IsRallyNpc)
            PopupManager.I.ShowPanel<UIRallyBattleNpcPop>(
                new UIRallyBattleNpcData { entityId = Id, endTime = troop.deadline, config = row });
        else
            WndMgr.Show<UINpcTroopPopup>(new UIPopMovingBaseData { EntityId = Id });
    }

    public override void OnLodChange(int lod, float cameraHeight)
    {
        base.OnLodChange(lod, cameraHeight);
        den.Alive?.Active = lod <= FarthestNearLod;
        sign.Alive?.Active = lod == LodOfIcon;
    }

    protected override (int, IReadOnlyList<TroopSoldier>) Members(EntityInfo info) =>
        (info.NpcTroop?.heros is [var leader, ..] ? leader.cfgID : 0, info.NpcTroop?.soldiers ?? []);

    protected override void OnLoad()
    {
        // Its widget asks whether it is switched off.
        RMapEntityManager.I.AddMapEntityShowFilter(EntityInfo, this);
        base.OnLoad();
        den = Stand("Assets/q5/Res/Map/Troop/Den.template");
        string kind = EntityInfo?.NpcTroop?.Type switch
        {
            NpcType.DragonBossGuard => "Guard",
            NpcType.SummonBoss => "Summoned",
            null or NpcType.Classic => "",
            _ => "Boss",
        };
        sign = Stand($"Assets/q5/Res/Map/EntityLod/{kind}NpcTroopLod-1.template");
    }

    protected override void OnDestroy()
    {
        RMapEntityManager.I.RemoveMapEntityShowFilter(this);
        base.OnDestroy();
    }

    protected override void OnRefresh(EntityInfo info)
    {
        Position = info.Position;
        base.OnRefresh(info);
        if (WayToOpponent() is { } way) Face(way, marches: false);
    }

    SceneObject? Stand(string template)
    {
        var thing = ResourceMgr.LoadSceneObject(template);
        thing.Alive?.SetParent(Root.ActorNode, keepPlace: false);
        return thing;
    }
}

/// <summary>Several players' troops that gather, march and fight as one.</summary>
public sealed class EntityRallyTroop(long id) : EntityPlayerTroop(id)
{
    /// <summary>So many fight as they march.</summary>
    protected override (string Peace, string Fight) TroopFormation => (base.TroopFormation.Peace, base.TroopFormation.Peace);

    protected override FormationType FormationType => FormationType.RallyTroop;

    /// <summary>Where it waits for its last members, it stands in the open below its countdown.</summary>
    protected override bool IsInside => EntityInfo?.RallyTroop is { IsGathering: true } or { IsInside: true };

    public override void OnClick()
    {
        GameAudio.PlayAudio(ClickSound);
        if (RallyGameData.I.GetRallyInfo(Id) is { } rally)
            PopupManager.I.ShowPanel<UIRallyTroop>(new UIRallyTroopData { rally = rally });
    }

    protected override (int, IReadOnlyList<TroopSoldier>) Members(EntityInfo info)
    {
        var rally = info.RallyTroop;
        return (IsEscort ? 0 : rally?.GetRallyTroopHeroCfgId() ?? 0,
            [.. (rally?.troops ?? []).SelectMany(troop => troop.PlayerTroop?.soldiers ?? [])]);
    }
}
