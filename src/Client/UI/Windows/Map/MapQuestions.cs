namespace UI;

/// <summary>
/// A button that shows something to the alliance. That needs to know the alliance's rooms, which may have to be asked for first.
/// </summary>
public sealed class AllianceShare(Action share, Action close)
{
    bool isWaiting;

    public void Bind(SceneObject? button) =>
        button.OnClick(Click, unless: () => LPlayer.I.IsPlayerInUnion() ? null : MenuOepnUtils.WhyClosed("UnlockUnionBtn"));

    /// <summary>Who has no alliance is led to where one can be found, and told why.</summary>
    void Click()
    {
        if (!LPlayer.I.IsPlayerInUnion())
        {
            close();
            MainTabs.ShowAlliance();
            FloatTips.FloatKey("Union_Building_No_Alliance");
        }
        else if (LChatRoomMgr.I.AllUnionCustomRooms is [])
        {
            isWaiting = true;
            LChatRoomMgr.I.RequestAllUnionChatRoom();
        }
        else
        {
            share();
        }
    }

    /// <summary>The window calls it when it hears <see cref="TEventType.ChatGetAllUnionCustomRooms"/>.</summary>
    public void OnRoomsKnown()
    {
        if (!isWaiting) return;

        isWaiting = false;
        share();
    }
}

/// <summary>Three places for troops that help to defend a city.</summary>
sealed class GarrisonGrid(SceneObject root)
{
    const int Places = 3;

    /// <param name="mayLeave">Who gets a button that sends them home.</param>
    public void Show(IReadOnlyList<RallyTroopDetail> troops, Predicate<RallyTroopDetail> mayLeave, Action<RallyTroopDetail> onLeave)
    {
        root.Active = troops.Count > 0;
        troops = [.. troops.OrderByDescending(troop => mayLeave(troop))]; // There may be more than fit.
        for (int place = 0; place < Places; place++)
        {
            var cell = root.Child($"BG/Item{place + 1}");
            bool isTaken = place < troops.Count;
            cell.Child("None").Active = !isTaken;
            cell.Child("Item").Active = isTaken;
            if (isTaken) Fill(cell.Child("Item"), troops[place], mayLeave(troops[place]), onLeave);
        }
    }

    static void Fill(SceneObject cell, RallyTroopDetail troop, bool mayLeave, Action<RallyTroopDetail> onLeave)
    {
        cell.Get<Text>("Attack/Text").Value = PublicFunc.FormatNumberThousands(troop.combatPower);
        if (troop.heros is [var leader, ..])
            UIHeroNewUtils.SetData(cell.Child("Icon/HeroItemNew"), leader.cfgID, leader.level, leader.star);

        var leave = cell.Child("Close");
        leave.Active = mayLeave;
        leave.OnClick(() => onLeave(troop));
    }
}
