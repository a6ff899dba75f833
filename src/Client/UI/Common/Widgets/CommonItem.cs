namespace UI;

[Later("Widgets")]
public sealed class CommonItem : UIGridItem
{
    public sealed class ItemData()
    {
        public string Typ = "";
        public int Id, Val;

        public ItemData(TypIDVal reward) : this() => (Typ, Id, Val) = (reward.typ, reward.ID, (int)reward.val);
    }
}
