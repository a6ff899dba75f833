namespace Plorn.Chat;

/// <summary>The sender of a chat message.</summary>
public sealed class PlayerData
{
    public int serverID;
    public long playerID;
    public string playerName = "";
    public string uniNickName = "";
    public int iconCfgID;
    public string customHead = "";
    public bool useCustomHead;
    public int kingWarOfficial;

    public override string ToString() => $"server:{serverID} player:{playerID} playerName:{playerName} uninickName:{uniNickName}";
}
