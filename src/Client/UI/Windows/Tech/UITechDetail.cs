namespace UI;

[Later("City")]
public sealed class UITechDetail : BasePopup;

[Later("City")]
public sealed class UITechDetailData
{
    public int Type;
}
