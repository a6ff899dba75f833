using Skeln.Map;

namespace Render;

/// <summary>A player's troop. Its movement is calculated on the client; the server only sends the path and its times.</summary>
public class EntityPlayerTroop(long id) : EntityTroopBase(id)
{
    /// <summary>As a fraction of the screen height. Above this, there isn't enough room for the commands around the troop.</summary>
    const float MaxHeightWithOrders = .7f;

    /// <summary>Id of the last troop that the camera was told to follow.</summary>
    static long followed;

    SceneObject? selection;
    SceneObject? dust;

    /// <summary>Whether the troop is fighting an opponent that isn't known yet.</summary>
    bool awaitsOpponent;

    protected override string ClothColor => MapOwner.Of(EntityInfo);

    protected override (string Peace, string Fight) TroopFormation => IsEscort
        ? ("PlayerTroopConvoy", "PlayerTroopConvoy")
        : base.TroopFormation;

    /// <summary>A troop that plunders a relay stays outside.</summary>
    protected override bool IsInside =>
        EntityInfo?.PlayerTroop is { } troop && (troop.IsInside || troop is { IsGathering: true, IsPlunderRelay: false });

    /// <summary>Whether these are soldiers without a hero who escort a convoy, on both sides of it.</summary>
    protected bool IsEscort => EntityInfo?.Activity is { IsDefendConvoy: true };

    /// <summary>Whether the player is dragging a line from the troop to a new target.</summary>
    public bool IsDragged
    {
        get;
        set
        {
            field = value;
            ShowRing();
        }
    }

    /// <summary>Whether the troop's window is open.</summary>
    public bool IsSelected { get; private set; }

    /// <summary>The entity where the troop is gathering or that it is defending; null if there is none in the scene.</summary>
    Entity? Host => EntityInfo?.PlayerTroop switch
    {
        { IsGathering: true } troop => RMapEntityManager.I.GetEntity(troop.gather.gatherID),
        { IsDefended: true } troop => RMapEntityManager.I.GetEntity(troop.defend.ID),
        _ => null,
    };

    public void ShowTroopSelectedEffect(bool shown)
    {
        IsSelected = shown;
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
        if (MapMgr.MapCamera!.WorldToScreen(Position).Y > MaxHeightWithOrders * Screen.Height)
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
        if (EntityInfo is { } info && MovingEntityOf(info) is { IsMoving: true } guide) Walk(guide);
        if (awaitsOpponent && DirectionToOpponent() != null) Refresh();
        base.Update(deltaTime);
    }

    protected override int LeaderOf(EntityInfo info) => info.PlayerTroop?.heros is [var leader, ..] && !IsEscort ? leader.cfgID : 0;

    protected override void OnRefresh(EntityInfo info)
    {
        base.OnRefresh(info);
        var direction = GoOn(MovingEntityOf(info));
        bool isMarching = direction != default;
        ShowMarchLine(info, isMarching);

        var toOpponent = DirectionToOpponent();
        awaitsOpponent = IsFighting && toOpponent == null;
        Face(toOpponent ?? direction, marches: isMarching);
        KeepDistance(toOpponent);
        PlaceSelection();
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        if (followed == Id) MapCameraMgr.StopFollowTarget();
        MarchLineManager.I.RemoveLine(Id);
    }

    /// <summary>Returns the troop itself, or the moving entity that it defends, because the troop then follows the same path.</summary>
    static EntityInfo MovingEntityOf(EntityInfo info)
    {
        if (info.Activity is not { IsDefended: true, defend.ID: var defended }) return info;

        return LMapEntityManager.I.GetEntityInfo(defended) is { IsMoving: true } guide ? guide : info;
    }

    void Follow(float catchSeconds)
    {
        MapCameraMgr.StartFollowTarget(Position.X, Position.Z, catchSeconds);
        followed = Id;
    }

    /// <summary>Shows a ring around the troop while it is selected or dragged.</summary>
    void ShowRing()
    {
        bool isWanted = IsSelected || IsDragged;
        if (isWanted == (selection.Alive != null)) return;

        selection.Alive?.Destroy();
        selection = isWanted ? ResourceMgr.LoadSceneObject("Assets/q5/Res/Effect/template/Selected_ring.template") : null;
        selection.Alive?.SetParent(Root.ActorNode, keepPlace: false);
        PlaceSelection();
    }

    void ShowMarchLine(EntityInfo info, bool isMarching)
    {
        bool hasOwnWay = info is { IsFollowing: false, Activity.IsDefended: false };
        if (!isMarching || !hasOwnWay)
        {
            MarchLineManager.I.RemoveLine(Id);
            return;
        }

        // Troops that aren't allied may be coming to attack.
        string whose = info switch
        {
            { IsPlayerSelfOwned: true } => "mine",
            { IsAlly: true } => "ally",
            _ => "foe",
        };
        MarchLineManager.I.CreateLine(Id, info.GetMovingPath([]), whose);
    }

    void PlaceSelection() => selection.Alive?.Transform.LocalPosition = VisualPosition - Position;

    /// <summary>Moves the troop to its current position.</summary>
    /// <returns>The direction of the march; 0, 0, 0 if the troop isn't moving.</returns>
    Vector3 GoOn(EntityInfo guide)
    {
        Position = guide.ExactPositionAt(GameTime.Time, out var direction);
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

    /// <summary>Shows a trail of dust behind a marching troop.</summary>
    void ShowDust(Vector3 direction)
    {
        const float distance = 1.9f;
        bool shown = direction != default && MapMgr.CurrentLod < MaxNearLod;
        if (shown && dust == null)
        {
            string whose = ClothColor == "mine" ? "_mine" : "";
            dust = ResourceMgr.LoadSceneObject($"Assets/q5/Res/Effect/template/march_dust{whose}.template");
            dust.Alive?.SetParent(Root.ActorNode, keepPlace: false);
        }

        if (dust == null) return;

        dust.Active = shown;
        if (shown) dust.Transform.LocalPosition = direction.Unit * -distance;
    }
}
