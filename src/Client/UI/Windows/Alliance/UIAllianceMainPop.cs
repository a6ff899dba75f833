namespace UI;

/// <summary>Names the leader's seat and the row of positions, too.</summary>
public sealed class UIAllianceMainPop : UIAllianceMember
{
    public UIOfficialItem Master;
    public ScrollArea SRectNobility;
}
