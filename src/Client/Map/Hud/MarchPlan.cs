namespace UI;

/// <summary>An order and the line-up selected for it. Calculates distance, price and load.</summary>
public sealed class MarchPlan(MarchArgs order, UILineUpItem slot)
{
    const int GatherSpeedBuffId = 51009;

    public UILineUpItem Slot => slot;
    public Lineup LineUp => slot.Data!;

    /// <summary>Null for a position without an entity, and for a target that is too far away to be loaded.</summary>
    public EntityInfo? Target => LMapEntityManager.I.GetEntityInfo(order.targetId);

    public bool IsAttack => order.act == MarchActAttack;
    public bool IsGather => order.act == MarchActGather;

    /// <summary>Whether the troop brings back resources.</summary>
    public bool HasLoad => IsGather || IsAttack && Target?.PlayerCity != null;

    /// <summary>The rally that the line-up is going to join; null for other orders.</summary>
    public Rally? JoinedRally => order.act == MarchActJoinRally ? RallyGameData.I.GetRallyInfo(order.targetId) : null;

    /// <summary>Whether the march costs horns instead of stamina, as rallies do.</summary>
    public bool CostsHorns => order.act is MarchActRally or MarchActJoinRally;

    public int Cost => MarchUtils.GetActionValue(order.targetId, order.act);

    public long Available
    {
        get
        {
            int currency = CostsHorns ? ConfigID.Player_Clarion : ConfigID.Player_Action;
            PlayerAssetsMgr.I.GetShowItem(currency, out long owned, out _);
            return owned;
        }
    }

    public bool CanPay => Cost == 0 || Available >= Cost;

    public Vector3 StartPlace => Start?.CurrentPosition ?? LPlayer.I.GetMainCityPosition();

    /// <summary>The destination of the march. A moving troop is met where it is heading. Distant targets only have a position.</summary>
    public Vector3 TargetPosition => Target switch
    {
        { PlayerTroop: not null } troop => troop.Position,
        { } target => target.CurrentPosition,
        null => order.targetPosition,
    };

    /// <summary>Travel time in seconds.</summary>
    public int Seconds => MarchUtils.GetMarchTime(order.act == MarchActRally, Distance, LineUp);

    /// <summary>The line-up's troop, or the player's city if the line-up hasn't left it.</summary>
    EntityInfo? Start => slot.Troop ?? LMapEntityManager.I.GetEntityInfo(LPlayer.I.MainCityID);

    float Distance => Target is { PlayerTroop: null } target
        ? MarchUtils.GetMarchLineLength(Start, target)
        : MarchUtils.GetMarchLineLength(Start, TargetPosition);

    /// <summary>Returns how much more the line-up can carry. If it was already on the map, it may have a load.</summary>
    /// <param name="maxLoad">Its total capacity.</param>
    public long RemainingCapacity(long maxLoad) => Math.Max(0, maxLoad - (slot.Troop?.PlayerTroop?.loads.Sum(load => load.val) ?? 0));

    /// <summary>Returns how long the line-up will gather at the target, in milliseconds; 0 if the target has no resources.</summary>
    /// <param name="room">The result of <see cref="RemainingCapacity"/>.</param>
    public double GatherTime(long room)
    {
        double heroes = PlayerBuffHelper.BonusOfHeroes(LineUp, GatherSpeedBuffId) / 10_000;
        if (LGatherInfo.I.GetGatherableNpc(order.targetId) is { GoldSpeed: > 0 } point)
            return Math.Min(room, point.Remain) / point.SpeedWithHeroes(heroes);

        if (Target?.CentralCity is not { BaseProduce: > 0, BuildingCfg: { } row } area) return 0;

        double speed = TableSet.GatheringSpeed(row, area.troops.Count, LGatherInfo.BonusWithHeroes(heroes));
        return Math.Min(room / speed, row.MaxGatherTimes);
    }

    /// <param name="rallyTime">How long a rally waits, in milliseconds. Only used if the order doesn't contain a time.</param>
    public void Send(int rallyTime)
    {
        var ground = order.targetId == 0 ? Formula.WorldToServerPosition(order.targetPosition) : null!;
        if (slot.Troop is { } troop)
        {
            MessageMgr.Send(new NewMarchReq
            {
                startID = troop.ID,
                action = order.act,
                targetID = order.targetId,
                endCoord = ground,
                isCampAfterHunt = order.isCampAfterHunt,
            });
        }
        else
        {
            LineUpGameData.I.SendOut(new NewTroopReq
            {
                lineupIndex = slot.LineUpId,
                action = order.act,
                targetID = order.targetId,
                endCoord = ground,
                time = order.rallyTime > 0 ? order.rallyTime : rallyTime,
                isCampAfterHunt = order.isCampAfterHunt,
            });
        }
    }
}
