namespace UI;

[Later("Widgets")]
public sealed class CommonItem
{
    public sealed class ItemData
    {
        public string Typ = "";
        public int Id, Val;
    }
}
