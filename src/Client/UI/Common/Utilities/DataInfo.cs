namespace UI;

/// <summary>An amount of an asset.</summary>
public struct DataInfo
{
    public int ID;
    public string typ;
    public long value;

    public void SetData(int id, string type, long value)
    {
        ID = id;
        typ = type;
        this.value = value;
    }
}
