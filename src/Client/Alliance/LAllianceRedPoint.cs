using G4;

namespace Logic;

/// <summary>Counts the alliance's rallies, those of convoys separately. The other kinds of news always stay at 0.</summary>
public sealed class LAllianceRedPoint : SessionIns<LAllianceRedPoint>
{
    public AllianceRedPointRedPointTree Tree { get; } = new();
    public RedPointModule? Module { get; private set; }

    /// <summary>Starts to count if the player is in an alliance.</summary>
    public void Init()
    {
        if (Module != null || !LPlayer.I.IsPlayerInUnion()) return;

        Module = new RedPointModule(Tree);
        EventMgr.RegisterEvent(TEventType.AllianceRallyInfoUpdate, CountRallies, this);
        EventMgr.RegisterEvent(TEventType.AllianceExitSuccess, Clear, this);
    }

    void CountRallies()
    {
        if (!LPlayer.I.IsPlayerInUnion()) return;

        Module!.SetRedPointNumOfNode(Tree.Relay.NodeName, LAllianceCommandPost.I.GetWithoutConvoyRally().Count);
        Module.SetRedPointNumOfNode(Tree.Convoy.NodeName, LAllianceCommandPost.I.GetConvoyRally().Count);
    }

    void Clear()
    {
        foreach (var leaf in Tree.TreeConfig.Skip(1)) Module!.SetRedPointNumOfNode(leaf.NodeName, 0);
    }
}

public sealed class AllianceRedPointRedPointTree : RedPointConfig
{
    static readonly RedPointDesc root = new("ROOT");

    public RedPointDesc Root => root;
    public RedPointDesc Gift { get; } = new("GIFT", root);
    public RedPointDesc Help { get; } = new("HELP", root);
    public RedPointDesc Relay { get; } = new("WAR", root);
    public RedPointDesc Convoy { get; } = new("CONVOY", root);
    public RedPointDesc Horde { get; } = new("HORDE", root);
    public RedPointDesc Tech { get; } = new("TECH", root);

    public IReadOnlyList<RedPointDesc> TreeConfig => [Root, Gift, Help, Relay, Convoy, Horde, Tech];
}
