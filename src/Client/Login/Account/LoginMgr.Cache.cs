using System.Text.Json;

namespace Logic;

// The characters that are stored on this device.
public sealed partial class LoginMgr
{
    const string PPF_CacheAccount = "CacheAccount";

    static readonly JsonSerializerOptions json = new() { IncludeFields = true, RespectNullableAnnotations = true };

    public AccountSaveData CacheAccounts { get; private set; } = new();

    List<CharacterData> Cache => CacheAccounts.Account_List;

    /// <summary>Loads the stored characters. If they can't be read, the list is empty.</summary>
    public void LoadCacheAccounts()
    {
        CacheAccounts = new();
        if (KeyStore.GetString(PPF_CacheAccount) is not { Length: > 0 } stored) return;

        try
        {
            CacheAccounts = JsonSerializer.Deserialize<AccountSaveData>(stored, json) ?? new();
            Cache.RemoveAll(character => character == null);
        }
        catch (JsonException)
        {
            D.Warning("The stored characters can't be read, and are discarded.");
        }
    }

    public void SaveAccounts()
    {
        KeyStore.Set(PPF_CacheAccount, JsonSerializer.Serialize(CacheAccounts, json));
        KeyStore.Save();
    }

    /// <summary>Removes all characters, from the device as well.</summary>
    public void ClearCacheAccounts()
    {
        KeyStore.Set(PPF_CacheAccount, "");
        Cache.Clear();
    }

    /// <summary>The list itself, not a copy.</summary>
    public List<CharacterData> GetCacheAccounts() => Cache;

    public CharacterData? GetLastCharacter() => Cache.FirstOrDefault();
    public CharacterData? FindRoleBySeverId(int serverid) => RolesOn(serverid).FirstOrDefault();
    public int FindRoleNumBySeverId(int serverid) => RolesOn(serverid).Count();

    /// <summary>Inserts the character at that position, replacing the entry with the same player id.</summary>
    public void SetCharacterOrder(CharacterData character, int order)
    {
        if (FindRole(character.playerid) is { } cached) Cache.Remove(cached);
        Cache.Insert(order, character);
    }

    /// <summary>
    /// Stores the character as the one played last, unless it has a pending action itself. Removes all entries that have one, and saves the
    /// list. Without a character, only sorts and saves the list.
    /// </summary>
    public void SaveCacheCharacter(CharacterData? character)
    {
        if (character != null)
        {
            Cache.RemoveAll(cached => IsSame(cached, character) || cached.action != CharacterAction.None);
            if (character.action == CharacterAction.None)
            {
                character.lastlogintime = GameTime.Time;
                Cache.Add(character);
            }
        }

        Cache.Sort((first, second) => second.lastlogintime.CompareTo(first.lastlogintime));
        SaveAccounts();
    }

    /// <summary>Stores the sign-in channel of a character, and saves the list.</summary>
    public void SaveLoginTypeRole(long playerid, string logintype, string userName, string password)
    {
        if (FindRole(playerid) is { } cached)
        {
            cached.username = userName;
            cached.logintype = logintype;
            cached.password = password;
        }

        SaveAccounts();
        AddBingInfo(logintype);
    }

    /// <summary>Removes the last entry that uses the channel, and saves the list.</summary>
    public void DeleteCharacterInfo(string type)
    {
        if (Cache.FindLast(character => character.logintype == type) is { } last) Cache.Remove(last);
        SaveAccounts();
    }

    public void DeleteCacheByAction(CharacterAction action) => Cache.RemoveAll(character => character.action == action);

    /// <summary>Returns a new record of the character that has just logged in.</summary>
    public CharacterData CreatCharacterByLoginData()
    {
        var character = new CharacterData();
        PerfectCharacterInfo(character);
        return character;
    }

    /// <summary>Fills the record with the data of the character that has just logged in.</summary>
    public void PerfectCharacterInfo(CharacterData character)
    {
        var player = nowLoginAck!.playerInfo.unifyInfo;
        character.SetAvatar(player.head);
        character.username = player.head.name;
        character.level = player.cityLevel;
        character.logintype = loginData.logintype;
        character.serverid = loginData.serverid;
        character.servername = ServerName(loginData.serverid);
        character.playerid = loginData.playerid;
        character.lastlogintime = GameTime.Time;
        character.action = CharacterAction.None;

        // The request may have resulted in a character that already has an entry.
        Cache.RemoveAll(cached => cached != character && cached.playerid == character.playerid);
    }

    // Replaces the stored characters with the account's. Entries with a pending request stay in front of them, but the character that the
    // player has chosen comes first.
    void MergeCharacters(AuthAck auth)
    {
        long chosen = Cache.Find(character => character.action == CharacterAction.LoginRole)?.playerid ?? 0;
        Cache.RemoveAll(character => character.action is CharacterAction.None or CharacterAction.LoginRole);
        foreach (var character in auth.characters)
        {
            if (FindRole(character.playerID) == null)
                Cache.Add(ToRecord(character, auth.type));
        }

        if (chosen > 0 && FindRole(chosen) is { } selected) SetCharacterOrder(selected, 0);
    }

    CharacterData ToRecord(Character character, string authType)
    {
        var record = new CharacterData
        {
            username = character.meta.name,
            level = character.meta.cityLvl,
            logintype = authType,
            serverid = character.serverID,
            servername = ServerName(character.serverID),
            playerid = character.playerID,
            lastlogintime = character.lastLogin,
        };
        record.SetAvatar(character.meta.head);
        return record;
    }

    static bool IsSame(CharacterData first, CharacterData second) =>
        first.playerid == second.playerid && first.serverid == second.serverid;

    string ServerName(int serverId) => FindServerById(serverId)?.name ?? "";
    CharacterData? FindRole(long playerId) => Cache.Find(character => character.playerid == playerId);

    IEnumerable<CharacterData> RolesOn(int serverId) =>
        Cache.Where(character => character.serverid == serverId && character.action == CharacterAction.None);
}
