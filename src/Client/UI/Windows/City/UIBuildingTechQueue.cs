namespace UI;

[Later("City")]
public sealed class UIBuildingTechQueue : BasePopup
{
    public sealed class CreateData : PopupData
    {
        public int TechTypeID;
    }
}
