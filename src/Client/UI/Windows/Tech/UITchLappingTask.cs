namespace UI;

[Later("Hero")]
public sealed class UITchLappingTask : HistoricPopupLayer
{
    public sealed class CreateData : PopupData
    {
        public int TechTypeID;
    }
}
