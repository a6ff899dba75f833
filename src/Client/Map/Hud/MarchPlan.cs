namespace UI;

/// <summary>An order and the line-up that is to carry it out: how far it is, what it costs, and what it may bring.</summary>
public sealed class MarchPlan(MarchArgs order, UILineUpItem slot)
{
    const int FasterGathering = 51009;

    public UILineUpItem Slot => slot;
    public Lineup LineUp => slot.Data!;

    /// <summary>Null for a mere place, and for what is too far away to be known.</summary>
    public EntityInfo? Target => LMapEntityManager.I.GetEntityInfo(order.targetId);

    public bool IsAttack => order.act == MarchActAttack;
    public bool IsGather => order.act == MarchActGather;

    /// <summary>Whether there is something to carry home.</summary>
    public bool BringsLoad => IsGather || IsAttack && Target?.PlayerCity != null;

    /// <summary>Null unless it leads to a rally.</summary>
    public Rally? JoinedRally => order.act == MarchActJoinRally ? RallyGameData.I.GetRallyInfo(order.targetId) : null;

    /// <summary>Whether it is paid for with horns, as rallies are.</summary>
    public bool TakesHorns => order.act is MarchActRally or MarchActJoinRally;

    public int Cost => MarchUtils.GetActionValue(order.targetId, order.act);

    public long Available
    {
        get
        {
            int currency = TakesHorns ? ConfigID.Player_Clarion : ConfigID.Player_Action;
            PlayerAssetsMgr.I.GetShowItem(currency, out long held, out _);
            return held;
        }
    }

    public bool CanPay => Cost == 0 || Available >= Cost;

    public Vector3 StartPlace => Start?.CurrentPosition ?? LPlayer.I.GetMainCityPosition();

    /// <summary>A line-up is met where it is going. Something far away may be known by its place alone.</summary>
    public Vector3 TargetPlace => Target switch
    {
        { PlayerTroop: not null } troop => troop.Position,
        { } target => target.CurrentPosition,
        null => order.targetPosition,
    };

    /// <summary>How long the line-up marches.</summary>
    public int Seconds => MarchUtils.GetMarchTime(order.act == MarchActRally, Distance, LineUp);

    /// <summary>Where the line-up is now.</summary>
    EntityInfo? Start => slot.Troop ?? LMapEntityManager.I.GetEntityInfo(LPlayer.I.MainCityID);

    float Distance => Target is { PlayerTroop: null } target
        ? MarchUtils.GetMarchLineLength(Start, target)
        : MarchUtils.GetMarchLineLength(Start, TargetPlace);

    /// <summary>How much more the line-up can carry. One that is sent on from its way home may be full.</summary>
    /// <param name="maxLoad">What it can carry, with what it has already.</param>
    public long RoomIn(long maxLoad) => Math.Max(0, maxLoad - (slot.Troop?.PlayerTroop?.loads.Sum(held => held.val) ?? 0));

    /// <summary>How many milliseconds the line-up gathers until it is full; 0 where there is nothing to gather.</summary>
    /// <param name="room">What <see cref="RoomIn"/> says.</param>
    public double GatherTime(long room)
    {
        double heroes = PlayerBuffHelper.BonusOfHeroes(LineUp, FasterGathering) / 10_000;
        if (LGatherInfo.I.GetGatherableNpc(order.targetId) is { GoldSpeed: > 0 } point)
            return Math.Min(room, point.Remain) / point.SpeedWith(heroes);

        if (Target?.CentralCity is not { BaseProduce: > 0, BuildingCfg: { } row } area) return 0;

        double speed = TableSet.GatheringSpeed(row, area.troops.Count, LGatherInfo.BonusWith(heroes));
        return Math.Min(room / speed, row.MaxGatherTimes);
    }

    /// <param name="rallyTime">How long a rally waits if the order doesn't say it, in milliseconds.</param>
    public void SendOut(int rallyTime)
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
