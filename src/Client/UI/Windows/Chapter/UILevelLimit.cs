namespace UI;

[Later("Chapter")]
public sealed class UILevelLimit : HistoricPopup
{
    public sealed class CreateData : PopupData
    {
        public int level;
    }
}
