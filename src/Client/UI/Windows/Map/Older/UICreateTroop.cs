namespace UI;

/// <summary>Data for assembling a march.</summary>
public static class UITroopData
{
    public sealed class CreateTroopData
    {
        public List<PlayerTroopInfo> PlayerTroopInfo { get; init; } = [];
        public MarchAct MarchAction { get; init; }
        public long TargetId { get; init; }
        public Action CancelCallback { get; init; } = () => { };
        public required Action<UICreateTroop.Troops> MarchCallback { get; init; }
        public float MarchLength { get; init; }
    }

    /// <summary>Soldiers of one kind.</summary>
    public sealed record PlayerTroopInfo(
        long ID, string DisplayKey, int Level, string Name, int DisplayOrder, int Count, float Time, long Power, long Capacity);
}

public sealed class UICreateTroopData : UIData
{
    public required UITroopData.CreateTroopData PlayerTroopInfo;
}

/// <summary>
/// Former step between an order and its march, in which the player chose soldiers. The game doesn't use it, as line-ups march as they are.
/// It shows no window and calls back immediately, without any soldiers.
/// </summary>
public sealed class UICreateTroop : UIBase
{
    /// <summary>The selected soldiers: the kinds, and their numbers in the same order.</summary>
    public sealed class Troops
    {
        public List<UITroopData.PlayerTroopInfo> TroopInfo { get; } = [];
        public List<int> SelectInfo { get; } = [];
        public long MianHero { get; set; }
        public long SubHero { get; set; }
    }

    public override string assetPath => "";
    public override EPopPanelType PopPanelType => EPopPanelType.PopUp;
    public override EUIResCacheTypeEnum UICahceType => EUIResCacheTypeEnum.IMMEDIATELY;
    public override WindowTraits Traits => WindowTraits.Uncounted | WindowTraits.NeverTop;

    public int TroopCountLimit { get; private set; }

    public TroopSelector? Selector { get; private set; }

    public static void Start(float marchLineLength, MarchAct marchAct, long targetId, Action<Troops> onTroopCreated)
    {
        WndMgr.Hide<UICreateTroop>();
        WndMgr.Show<UICreateTroop>(new UICreateTroopData
        {
            PlayerTroopInfo =
                new() { MarchAction = marchAct, TargetId = targetId, MarchLength = marchLineLength, MarchCallback = onTroopCreated },
        });
    }

    /// <summary>Passes the number of soldiers by kind, and the heroes. Both are empty.</summary>
    public static void Start(float marchLineLength, MarchAct act, long target, Action<Dictionary<int, int>, List<int>> onTroopCreated) =>
        Start(marchLineLength, act, target, troops =>
        {
            var chosen = troops.TroopInfo.Zip(troops.SelectInfo).Where(kind => kind.Second > 0);
            onTroopCreated(chosen.ToDictionary(kind => (int)kind.First.ID, kind => kind.Second), []);
        });

    protected override void OnInit()
    {
        var order = ((UICreateTroopData)InitData!).PlayerTroopInfo;
        var troops = new Troops();
        foreach (var kind in order.PlayerTroopInfo)
        {
            troops.TroopInfo.Add(kind);
            troops.SelectInfo.Add(0);
        }

        TroopCountLimit = GetTroopLimitByMarchType(order.MarchAction);
        var soldiers = order.PlayerTroopInfo.ConvertAll(kind => new SoldierItem((int)kind.ID, kind.Count));
        Selector = TroopSelectorFactory.GetTroopSelector(order.MarchAction, order.TargetId, soldiers);
        order.MarchCallback(troops);
    }

    static int GetTroopLimitByMarchType(MarchAct act)
    {
        float maxSoldiers = BuffMgr.I.GetAttrResult(BuffProperty.bp_leader_ship, 0);
        if (act == MarchActRally) maxSoldiers = Math.Min(maxSoldiers, BuffMgr.I.GetAttrResult(BuffProperty.bp_rally_number, 0));
        return (int)maxSoldiers;
    }
}
