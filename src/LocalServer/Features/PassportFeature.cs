namespace LocalServer;

/// <summary>
/// The passports of this server: names and passwords that give access to a game account from any device. They are exchanged for a signed
/// proof, with which the client signs in. Passports take the place of both channels to which a player can link an account.
/// </summary>
sealed class PassportFeature(World world, SignInFeature signIn)
{
    const string Root = $"{SignInFeature.AuthRoot}/passport";
    const int MinNameLength = 3, MaxNameLength = 40;
    const int MinPasswordLength = 6;

    [Route($"{Root}/show")]
    public object Show(WebCall call)
    {
        var passport = Passports.Find(call["name"]);
        return Passport.Matches(passport, call["password"]) ? IssueProof(passport!) : Refuse("Account_sheet_wrong");
    }

    /// <summary>Used for linking an account. If nobody has the name yet, its passport is created now.</summary>
    [Route($"{Root}/make")]
    public object GetOrCreate(WebCall call)
    {
        string name = call["name"].Trim();
        string password = call["password"];
        if (Passports.Find(name) is { } found) return Passport.Matches(found, password) ? IssueProof(found) : Refuse("Account_sheet_taken");
        if (name.Length < MinNameLength || password.Length < MinPasswordLength) return Refuse("Account_sheet_short");
        if (name.Length > MaxNameLength) return Refuse("Account_sheet_long");

        return IssueProof(world.Shared.Get<Passports>().Add(name, password));
    }

    /// <summary>A device doesn't need a password for the passport that it is using.</summary>
    [Route($"{Root}/renew")]
    public object Renew(WebCall call) =>
        Passports.Of(call["device"]) is { } passport ? IssueProof(passport) : Refuse("Account_sheet_wrong");

    Passports Passports => world.Shared.Peek<Passports>();

    object IssueProof(Passport passport) =>
        new { id = $"{passport.Id}", name = passport.Name, proof = signIn.PassportTokenOf(passport.Id) };

    static object Refuse(string reason) => new { refusal = reason };
}

sealed class Passports
{
    readonly List<Passport> all = [];

    /// <summary>The passport that each device is using, by device id.</summary>
    readonly Dictionary<string, long> devices = [];

    public Passport? Find(string name) => all.Find(passport => passport.Name.Equals(name.Trim(), StringComparison.OrdinalIgnoreCase));

    public Passport? Of(string device) => devices.TryGetValue(device, out long id) ? all.Find(passport => passport.Id == id) : null;

    public Passport Add(string name, string password)
    {
        all.Add(Passport.Create(all.Count + 1, name, password));
        return all[^1];
    }

    /// <param name="passport">Null if the device is using its own account.</param>
    public void Note(string device, long? passport)
    {
        if (passport is { } id)
            devices[device] = id;
        else
            devices.Remove(device);
    }
}
