using Skeln.Map;

namespace Render;

/// <summary>A player's troop. It walks its way by itself; the server only says when it set out.</summary>
public class EntityPlayerTroop(long id) : EntityTroopBase(id)
{
    /// <summary>
    /// A share of the screen's height. If a troop stood higher, the bar of the main screen would cover the arc of orders around it.
    /// </summary>
    const float HighestWithOrders = .7f;

    /// <summary>The troop that the camera follows, if it follows one.</summary>
    static long followed;

    SceneObject? selection;
    SceneObject? dust;

    /// <summary>It isn't known yet whom it fights: the player has only just come to look.</summary>
    bool awaitsOpponent;

    protected override string Cloth => MapOwner.Of(EntityInfo);

    protected override (string Peace, string Fight) TroopFormation => IsEscort
        ? ("PlayerTroopConvoy", "PlayerTroopConvoy")
        : base.TroopFormation;

    /// <summary>A troop that plunders a relay stays outside.</summary>
    protected override bool IsInside =>
        EntityInfo?.PlayerTroop is { } troop && (troop.IsInside || troop is { IsGathering: true, IsPlunderRelay: false });

    /// <summary>Soldiers without a leader, on both sides of a convoy.</summary>
    protected bool IsEscort => EntityInfo?.Activity is { IsDefendConvoy: true };

    /// <summary>Whether the player draws it to a new target.</summary>
    public bool IsDrawn
    {
        get;
        set
        {
            field = value;
            ShowRing();
        }
    }

    /// <summary>Whether the player has its orders open.</summary>
    public bool IsChosen { get; private set; }

    /// <summary>Where it gathers or defends; null while it is out for itself.</summary>
    Entity? Host => EntityInfo?.PlayerTroop switch
    {
        { IsGathering: true } troop => RMapEntityManager.I.GetEntity(troop.gather.gatherID),
        { IsDefended: true } troop => RMapEntityManager.I.GetEntity(troop.defend.ID),
        _ => null,
    };

    public void ShowTroopSelectedEffect(bool shown)
    {
        IsChosen = shown;
        ShowRing();
    }

    public override void OnClick()
    {
        if (Host is { } host)
        {
            host.OnClick();
            return;
        }

        GameAudio.PlayAudio(AudioID.MapUnitClick);
        if (MapMgr.MapCamera!.WorldToScreen(Position).Y > HighestWithOrders * Screen.Height)
            Follow(catchSeconds: .3f);
        WndMgr.Show<UIPlayerTroopPopup>(new UIPopMovingBaseData { EntityId = Id });
    }

    public override void Select(bool playAudio)
    {
        OnClick();
        if (Host == null) Follow(catchSeconds: .1f);
    }

    public override void Update(float deltaTime)
    {
        if (EntityInfo is { } info && GuideOf(info) is { IsMoving: true } guide) Walk(guide);
        if (awaitsOpponent && WayToOpponent() != null) Refresh();
        base.Update(deltaTime);
    }

    protected override int LeaderOf(EntityInfo info) => info.PlayerTroop?.heros is [var leader, ..] && !IsEscort ? leader.cfgID : 0;

    protected override void OnRefresh(EntityInfo info)
    {
        base.OnRefresh(info);
        var direction = GoOn(GuideOf(info));
        bool isMarching = direction != default;
        ShowRoad(info, isMarching);

        var way = WayToOpponent();
        awaitsOpponent = IsFighting && way == null;
        Face(way ?? direction, marches: isMarching);
        KeepDistance(way);
        PlaceSelection();
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        if (followed == Id) MapCameraMgr.StopFollowTarget();
        MarchLineManager.I.RemoveLine(Id);
    }

    /// <summary>The troop itself, or what it defends if that moves: the troop goes the same way then.</summary>
    static EntityInfo GuideOf(EntityInfo info)
    {
        if (info.Activity is not { IsDefended: true, defend.ID: var defended }) return info;

        return LMapEntityManager.I.GetEntityInfo(defended) is { IsMoving: true } guide ? guide : info;
    }

    /// <summary>Takes the camera along until the player moves it.</summary>
    void Follow(float catchSeconds)
    {
        MapCameraMgr.StartFollowTarget(Position.X, Position.Z, catchSeconds);
        followed = Id;
    }

    /// <summary>Marks the troop with a ring on the ground as long as the player deals with it.</summary>
    void ShowRing()
    {
        bool isWanted = IsChosen || IsDrawn;
        if (isWanted == (selection.Alive != null)) return;

        selection.Alive?.Destroy();
        selection = isWanted ? ResourceMgr.LoadSceneObject("Assets/q5/Res/Effect/template/Selected_ring.template") : null;
        selection.Alive?.SetParent(Root.ActorNode, keepPlace: false);
        PlaceSelection();
    }

    void ShowRoad(EntityInfo info, bool isMarching)
    {
        bool hasOwnWay = info is { IsFollowing: false, Activity.IsDefended: false };
        if (!isMarching || !hasOwnWay)
        {
            MarchLineManager.I.RemoveLine(Id);
            return;
        }

        // Whoever is no friend may be coming to attack.
        string whose = info switch
        {
            { IsPlayerSelfOwned: true } => "mine",
            { IsAlly: true } => "ally",
            _ => "foe",
        };
        MarchLineManager.I.CreateLine(Id, info.GetMovingPath([]), whose);
    }

    void PlaceSelection() => selection.Alive?.Transform.LocalPosition = Standing - Position;

    /// <summary>Takes the troop to where it is by now.</summary>
    /// <returns>The direction in which it marches; 0, 0, 0 when it stands.</returns>
    Vector3 GoOn(EntityInfo guide)
    {
        Position = guide.PlaceOnTheWay(GameTime.Time, out var direction);
        ShowDust(direction);
        return direction;
    }

    void Walk(EntityInfo info)
    {
        var direction = GoOn(info);
        if (followed == Id) MapCameraMgr.UpdateFollowTarget(Position.X, Position.Z);

        bool hasArrived = direction == default;
        Face(direction, marches: !hasArrived);
        if (hasArrived)
        {
            MarchLineManager.I.RemoveLine(Id);
            return;
        }

        var move = info.position.move;
        float duration = Math.Max(1, move.endTime - move.startTime);
        MarchLineManager.I.SetMarchedPercent(Id, (GameTime.Time - move.startTime) / duration);
    }

    /// <summary>The feet of those who march stir up dust, which stays behind them.</summary>
    void ShowDust(Vector3 direction)
    {
        const float distance = 1.9f;
        bool shown = direction != default && MapMgr.CurrentLod < FarthestNearLod;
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
}
