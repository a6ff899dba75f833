using System.Text.Json;

namespace Logic;

// The characters that this device remembers from run to run. Changes are written only where a member says so.
public sealed partial class LoginMgr
{
    const string PPF_CacheAccount = "CacheAccount";

    static readonly JsonSerializerOptions json = new() { IncludeFields = true, RespectNullableAnnotations = true };

    public AccountSaveData CacheAccounts { get; private set; } = new();

    List<CharacterData> Cache => CacheAccounts.Account_List;

    /// <summary>Reads the stored characters. What can't be read counts as empty, since the server lists them again.</summary>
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
            D.Warning("The stored characters can't be read and are dropped.");
        }
    }

    public void SaveAccounts()
    {
        KeyStore.Set(PPF_CacheAccount, JsonSerializer.Serialize(CacheAccounts, json));
        KeyStore.Save();
    }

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

    /// <summary>Puts the character at that place, instead of the entry with its player id.</summary>
    public void SetCharacterOrder(CharacterData character, int order)
    {
        if (FindRole(character.playerid) is { } known) Cache.Remove(known);
        Cache.Insert(order, character);
    }

    /// <summary>Stores the character as just played, drops all pending actions and saves, latest first.</summary>
    public void SaveCacheCharacter(CharacterData? character)
    {
        if (character != null)
        {
            Cache.RemoveAll(known => IsSame(known, character) || known.action != CharacterAction.None);
            if (character.action == CharacterAction.None)
            {
                character.lastlogintime = GameTime.Time;
                Cache.Add(character);
            }
        }

        Cache.Sort((first, second) => second.lastlogintime.CompareTo(first.lastlogintime));
        SaveAccounts();
    }

    /// <summary>Notes and saves the channel by which a character is reached.</summary>
    public void SaveLoginTypeRole(long playerid, string logintype, string userName, string password)
    {
        if (FindRole(playerid) is { } known)
        {
            known.username = userName;
            known.logintype = logintype;
            known.password = password;
        }

        SaveAccounts();
        AddBingInfo(logintype);
    }

    /// <summary>Drops the last character of that channel, and saves.</summary>
    public void DeleteCharacterInfo(string type)
    {
        if (Cache.FindLast(character => character.logintype == type) is { } last) Cache.Remove(last);
        SaveAccounts();
    }

    public void DeleteCacheByAction(CharacterAction action) => Cache.RemoveAll(character => character.action == action);

    /// <summary>A record of the character that has just logged in.</summary>
    public CharacterData CreatCharacterByLoginData()
    {
        var character = new CharacterData();
        PerfectCharacterInfo(character);
        return character;
    }

    /// <summary>Turns a record that asked for a login into that of the character that has just logged in.</summary>
    public void PerfectCharacterInfo(CharacterData character)
    {
        var player = nowLoginAck!.playerInfo.unifyInfo;
        character.Wear(player.head);
        character.username = player.head.name;
        character.level = player.cityLevel;
        character.logintype = loginData.logintype;
        character.serverid = loginData.serverid;
        character.servername = ServerName(loginData.serverid);
        character.playerid = loginData.playerid;
        character.lastlogintime = GameTime.Time;
        character.action = CharacterAction.None;

        // The request may have ended at a character that is stored already.
        Cache.RemoveAll(known => known != character && known.playerid == character.playerid);
    }

    // Pending requests stay, ahead of the account's characters; the one that the player has chosen goes before them all.
    void MergeCharacters(AuthAck auth)
    {
        long chosen = Cache.Find(character => character.action == CharacterAction.LoginRole)?.playerid ?? 0;
        Cache.RemoveAll(character => character.action is CharacterAction.None or CharacterAction.LoginRole);
        foreach (var character in auth.characters)
        {
            if (FindRole(character.playerID) == null)
                Cache.Add(ToRecord(character, auth.type));
        }

        if (chosen > 0 && FindRole(chosen) is { } wanted) SetCharacterOrder(wanted, 0);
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
        record.Wear(character.meta.head);
        return record;
    }

    static bool IsSame(CharacterData first, CharacterData second) =>
        first.playerid == second.playerid && first.serverid == second.serverid;

    string ServerName(int serverId) => FindServerById(serverId)?.name ?? "";
    CharacterData? FindRole(long playerId) => Cache.Find(character => character.playerid == playerId);

    IEnumerable<CharacterData> RolesOn(int serverId) =>
        Cache.Where(character => character.serverid == serverId && character.action == CharacterAction.None);
}
