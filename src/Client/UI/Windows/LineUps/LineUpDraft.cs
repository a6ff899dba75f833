namespace UI;

/// <summary>
/// The heroes of all line-ups as edited by the player. They are only sent on saving. Changes made by the server in the meantime take
/// precedence.
/// </summary>
sealed class LineUpDraft
{
    readonly List<List<HeroData>> wanted = GetStoredLineUps();

    /// <summary>The line-ups as last received from the server.</summary>
    List<List<HeroData>> stored = GetStoredLineUps();

    static LineUpGameData LineUps => LineUpGameData.I;

    public IReadOnlyList<HeroData> HeroesOf(int team) => wanted[team];

    /// <summary>Index of the line-up that contains the hero; -1 for none.</summary>
    public int TeamOf(HeroData hero) => wanted.FindIndex(team => team.Contains(hero));

    /// <summary>Whether the hero's symbiont or partner is in any line-up. Only one of the two can be.</summary>
    public bool IsPartnerMarching(HeroData hero)
    {
        long partner = hero.IsSymbiont ? hero.SymbiontMajor : hero.SymbiontMinor;
        return partner > 0 && wanted.Exists(team => team.Exists(member => member.HeroId == partner));
    }

    /// <summary>Power of a line-up. Soldiers beyond the heroes' capacity don't count.</summary>
    public long PowerOf(int team)
    {
        var soldiers = LineUps.GetLineUpDataByIndex(team)?.soldiers ?? [];
        var worth = FormulaCalculate.WorthOf(wanted[team]);
        var room = worth.Room;
        var led = soldiers.Where(kind => room.ContainsKey(kind.Key))
            .Select(kind => KeyValuePair.Create(kind.Key, Math.Min(kind.Value, room[kind.Key])));
        return worth.PowerWith(led);
    }

    /// <summary>
    /// Why the hero can't join the line-up, or leave it if they are already in it, as a text key or a text; null if they can.
    /// </summary>
    public string? ReasonAgainst(HeroData hero, int team)
    {
        if (IsPartnerMarching(hero)) return "Symbiotic_Marching_Tips";
        if (IsAway(team)) return "Formation_Text_10";

        int present = TeamOf(hero);
        if (present == team) return null;
        if (present >= 0) return "Formation_Text_24";
        if (wanted[team].Exists(member => KindOf(member) == KindOf(hero))) return "Level_Hero_Repeat";

        int next = wanted[team].Count;
        if (next >= HeroSlots.Count) return "Formation_Text_13";
        return HeroSlots.IsOpen(next) ? null : MenuOepnUtils.GetLockReason(HeroSlots.KeyOf(next));
    }

    public static bool IsAway(int team) => LineUps.GetLineUpDataByIndex(team) is { } lineup && LineUpGameData.IsAway(lineup);

    public void Add(HeroData hero, int team) => wanted[team].Add(hero);

    public void Remove(HeroData hero) => wanted.ForEach(team => team.Remove(hero));

    /// <summary>Removes heroes that the player no longer owns.</summary>
    public void KeepOnly(IReadOnlyCollection<HeroData> heroes) => wanted.ForEach(team => team.RemoveAll(hero => !heroes.Contains(hero)));

    /// <summary>Takes over line-ups that have changed on the server, for example ones saved just before the window was reopened.</summary>
    public void ApplyServerChanges()
    {
        var now = GetStoredLineUps();
        foreach (var (team, (before, after)) in stored.Zip(now).Index())
            if (!before.SequenceEqual(after)) wanted[team] = [.. after];
        stored = now;
    }

    public List<BuildHeroInfo> GetChanges()
    {
        List<BuildHeroInfo> changes = [];
        foreach (var (index, lineup) in LineUps.GetLineUpData().Index())
        {
            var saved = lineup.heroes.Select(member => member.heroID).Where(id => id != 0);
            List<long> ids = [.. wanted[index].Select(hero => hero.HeroId)];
            if (saved.SequenceEqual(ids)) continue;

            while (ids.Count < HeroSlots.Count) ids.Add(0);
            changes.Add(new() { index = index, heroIDs = ids });
        }

        return changes;
    }

    static List<List<HeroData>> GetStoredLineUps() => LineUps.GetLineUpData().ConvertAll(lineup => FormulaCalculate.HeroesOf(lineup));

    /// <summary>Number shared by all of a hero's table rows. There is a separate row for each star.</summary>
    static int KindOf(HeroData hero) => TableSet.Current.Get<CR8Hero>(hero.ModelId).MutexId;
}
