namespace UI;

/// <summary>The server's kinds of notifications.</summary>
public enum EPushType
{
    ATTACKED_PERSONAL = 1, ATTACKED_UNION, RALLY, GATHER_DONE, OFFLINE_PLAYER_CALL, OFFLINE_COIN, STAMINA_RECOVER, COUNT,
}
