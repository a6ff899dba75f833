namespace UI;

/// <summary>Names the list of members in a template.</summary>
public class UIAllianceMember : UIWidget
{
    public SkelnLoopListView SRectMembers;
}
