namespace LocalServer;

/// <summary>All accounts, with the characters that belong to each.</summary>
sealed class Accounts
{
    const int MaxGuests = 100;

    readonly List<Account> all = [];

    long lastAccountId = 10_000;
    long lastPlayerId = 100_000;

    /// <summary>
    /// The latest accounts created by <see cref="Open"/>. The list isn't saved, as <see cref="All"/> contains a copy of those that have got
    /// a character. <see cref="WorldFiles"/> keeps it.
    /// </summary>
    [field: NonSerialized] public List<Account> Guests { get; set; } = [];

    /// <summary>Accounts that have, or once had, a character.</summary>
    public IReadOnlyList<Account> All => all;

    /// <summary>Ids of the devices with which saved accounts were created. The one whose account was played last comes first.</summary>
    public IEnumerable<string> Devices =>
        all.Where(account => account.UserType == AuthFeature.Anonymous)
            .OrderByDescending(account => account.Characters.Select(character => character.LastLogin).DefaultIfEmpty().Max())
            .Select(account => account.UserName);

    public Account? Find(long id) => Find(account => account.Id == id);

    public Account? OwnerOf(long playerId) => all.Find(account => account.Characters.Exists(character => character.PlayerId == playerId));

    /// <summary>Returns the account of a sign-in, creating one if needed. A new account isn't saved until it has a character.</summary>
    public Account Open(string userType, string userName)
    {
        if (Find(account => account.AcceptsSignIn(userType, userName)) is { } existing) return existing;
        if (userType != AuthFeature.Anonymous && Find(account => account.WasCreatedWith(userName)) is { } other) return other;

        if (Guests.Count == MaxGuests) Guests.RemoveAt(0);
        long lastId = Guests is [.., var last] ? Math.Max(last.Id, lastAccountId) : lastAccountId;
        Guests.Add(new Account { Id = lastId + 1, UserType = userType, UserName = userName });
        return Guests[^1];
    }

    /// <summary>Returns a character that no account lists any more to the owner named in its file, if any.</summary>
    public void RestoreCharacter(long playerId, Owner owner)
    {
        lastPlayerId = Math.Max(lastPlayerId, playerId);
        if (owner.UserName == "") return;

        Keep(Open(owner.UserType, owner.UserName)).Characters.Add(new CharacterEntry(playerId, owner.ServerId));
    }

    public CharacterEntry AddCharacter(Account account, int serverId)
    {
        var entry = new CharacterEntry(++lastPlayerId, serverId);
        Keep(account).Characters.Add(entry);
        return entry;
    }

    /// <summary>Turns a guest into a saved account. The guest is kept as well, in case the account can't be saved.</summary>
    Account Keep(Account account)
    {
        if (all.Contains(account)) return account;

        lastAccountId = Math.Max(lastAccountId, account.Id);
        all.Add(account.Copy());
        return all[^1];
    }

    /// <summary>
    /// Returns false if the sign-in leads to another player's characters, or if the account already has another passport for this channel.
    /// </summary>
    public bool TryLink(Account account, string channel, string userName)
    {
        if (account.AcceptsSignIn(channel, userName)) return true;
        if (account.Links.ContainsKey(channel)) return false;

        bool isTaken = all.Exists(other =>
            other != account && other.Characters.Count > 0 && (other.AcceptsSignIn(channel, userName) || other.WasCreatedWith(userName)));
        if (isTaken) return false;

        account.Links[channel] = userName;
        return true;
    }

    Account? Find(Predicate<Account> isWanted) => all.Find(isWanted) ?? Guests.Find(isWanted);
}
