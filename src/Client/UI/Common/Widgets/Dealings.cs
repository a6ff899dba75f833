namespace UI;

/// <summary>
/// The relationship between the player and another one: how far away they live, who is stronger, recent fights, and who would take revenge.
/// </summary>
public sealed class Dealings(SceneObject root) : UIWidgetBase(root)
{
    /// <summary>
    /// Ids in <see cref="CPowerCompare"/>. Up to the first one, a fight looks bad; from the second one on, it looks good.
    /// </summary>
    const int Risky = 2, Good = 4;

    [PopupField("Way")] SceneObject way;
    [PopupField("Chance")] SceneObject chance;
    [PopupField("Past")] SceneObject past;
    [PopupField("Revenge")] SceneObject revenge;

    long personId;

    /// <summary>Requests the data for a player. The lines are hidden until it arrives.</summary>
    public void Ask(long person)
    {
        personId = person;
        rootObj.Active = false;
        LRecon.I.RequestDealings(person);
    }

    [PopupEvent(TEventType.DealingsTold)]
    void Show(DealingsAck answer)
    {
        if (answer.errCode != ErrCodeSuccess || answer.playerID != personId) return;

        rootObj.Active = true;
        Write(way, answer.place is { } place ? DescribeDistance(place.WorldPosition) : "");
        Write(chance, CH<CPowerCompare>.I(answer.chance) is { } verdict ? DescribeStrength(verdict) : "");
        Write(past, DescribeFights(answer));
        Write(revenge, answer.avenger == "" ? "" : LocalizationMgr.Format("Dealings_revenge", answer.avenger));
    }

    /// <summary>Returns the distance from the player's city and the duration of a march.</summary>
    static string DescribeDistance(Vector3 place)
    {
        var home = LPlayer.I.GetMainCityPosition();
        int seconds = MarchUtils.GetMarchTime(isRally: false, MarchUtils.GetPathLength(home, place));
        float distance = MathF.Ceiling(Vector3.Distance(home, place));
        string unit = LocalizationMgr.Get("Map_Distance_Unit");
        return LocalizationMgr.Format("Dealings_way", $"{distance} {unit}", UIStringUtils.CommonFormatTime(seconds * 1000L));
    }

    static string DescribeStrength(CPowerCompare verdict)
    {
        string text = LocalizationMgr.Get(verdict.LcTip?.Txt ?? "");
        string shown = verdict.Id <= Risky ? UIHelper.Colored(text, "bad")
            : verdict.Id >= Good ? UIHelper.Colored(text, "good")
            : text;
        return UIHelper.Pair(LocalizationMgr.Get("Dealings_lineup"), shown);
    }

    static string DescribeFights(DealingsAck answer)
    {
        if (answer.fights.Count == 0) return LocalizationMgr.Get(NoFightsKey(answer));

        return string.Join(" · ", answer.fights.Select(DescribeFight));
    }

    static string NoFightsKey(DealingsAck answer) =>
        answer.isAlly ? "Dealings_ally"
        : answer.isPoor ? "Dealings_poor"
        : "Dealings_none";

    static string DescribeFight(Dealing fight)
    {
        string key = (fight.isAtk, fight.isWin) switch
        {
            (true, true) => "Dealings_attack_won",
            (true, false) => "Dealings_attack_lost",
            (false, true) => "Dealings_defence_won",
            (false, false) => "Dealings_defence_lost",
        };
        return UIHelper.Pair(UIHelper.FormatTimeAgo(fight.timestamp), LocalizationMgr.Get(key));
    }

    static void Write(SceneObject line, string text)
    {
        line.Active = text != "";
        line.Get<Text>("Text").Value = text;
    }
}
