namespace UI;

[Later("Alliance")]
[OverTab(ALLIANCE)]
public sealed class UIAllianceListPop_q5 : BasePopup
{
    /// <summary>The longest name to search for.</summary>
    public const int SEARCH_KEY_MAX = 15;
}
