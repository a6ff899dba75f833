namespace UI;

[Later("Player")]
public sealed class PlayerProgressData
{
    public int id, rank, x, y, num;
    public string des = "";
    public static PlayerProgressData CreateData() => new();
    public void Release() => id = -1;
}
