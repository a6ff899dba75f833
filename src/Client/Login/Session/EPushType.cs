namespace UI;

/// <summary>Types of notifications, with the server's numbers.</summary>
public enum EPushType
{
    ATTACKED_PERSONAL = 1, ATTACKED_UNION, RALLY, GATHER_DONE, OFFLINE_PLAYER_CALL, OFFLINE_COIN, STAMINA_RECOVER, COUNT,
}
