namespace UI;

/// <summary>Template reference to the member list.</summary>
public class UIAllianceMember : UIWidget
{
    public SkelnLoopListView SRectMembers;
}
