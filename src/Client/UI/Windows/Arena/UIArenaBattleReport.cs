using static cspb.ArenaBattleTp;

namespace UI;

public sealed class UIArenaBattleReportData : PopupData;

/// <summary>
/// The latest fights, both those that the player started and attacks on their defence. Opponents who have won can be fought again.
/// </summary>
[Beside(typeof(UIArenaMain))]
[Popup("Arena/UIArenaBattleReport")]
public sealed class UIArenaBattleReport() : ListPopup<ArenaBattleRecord>("Root/Animation/content/list", "Root/Animation/content/Empty")
{
    [PopupField("Root/Animation/content/num")] Text numTx;

    /// <summary>The record whose opponent's defence has been requested.</summary>
    ArenaBattleRecord? selectChallenger;

    ArenaChallengeStarter desk = null!;

    public override EPopPanelType PopPanelType { get; set; } = EPopPanelType.Mask;

    protected override IReadOnlyList<ArenaBattleRecord> Entries => [.. Arena.BattleRecordList.OrderByDescending(record => record.Ts)];

    static ArenaGameData Arena => ArenaGameData.I;

    protected override void OnLoad() => desk = new(BeginFight);

    protected override void OnShown()
    {
        selectChallenger = null;
        desk.Open();
        MessageMgr.RegisterMsg<ArenaDefenseFormationAck>(this, OnArenaDefenseFormationAck);
        MessageMgr.RegisterMsg<ArenaBattleRecordNtf>(this, _ => ShowRecords());
        ReadRecords();
        Every(60, ShowRecords); // The records show how many minutes ago they happened.
    }

    /// <summary>Shows the records and marks them as read on the server. New attacks can happen while the list is open.</summary>
    [PopupEvent(TEventType.ArenaPlayerDataNtf)]
    void ReadRecords()
    {
        ShowRecords();
        Arena.SendArenaBattleRecordReadReq();
    }

    void ShowRecords()
    {
        ShowEntries();
        numTx.Value = $"{Arena.BattleRecordList.Count}/{(int)MetaConfig.Arena_Battle_Record_Limit}";
    }

    protected override void Fill(SceneObject row, ArenaBattleRecord record, int place) =>
        new RecordRow(row.Child("Item"), TakeRevenge, OnClickMail).SetData(record);

    void OnClickMail(ArenaBattleRecord record)
    {
        Close();
        UIWriteMail.WriteTo(new UIWriteMail.Receiver { id = record.Target, name = record.head.name });
    }

    void TakeRevenge(ArenaBattleRecord record)
    {
        if (Arena.RevengeMap.ContainsKey(record.Target))
        {
            FloatTips.FloatKey("Arena_Repeat_Revenge_Tips");
        }
        else if (ArenaClock.ReasonNotToFight is { } reason)
        {
            FloatTips.FloatKey(reason);
        }
        else if (ArenaTickets.EnsureCanPay())
        {
            selectChallenger = record;
            MessageMgr.SendOnce(new ArenaDefenseFormationReq { id = record.Target });
        }
    }

    void OnArenaDefenseFormationAck(ArenaDefenseFormationAck answer)
    {
        if (selectChallenger is not { } record || answer.id != record.Target) return;

        selectChallenger = null;
        if (answer.err == ErrCodeSuccess)
            desk.Ask(new ArenaPlayerBattleInfo(answer, record.head, record.NationalFlag));
    }

    void BeginFight()
    {
        Close();
        ArenaEntry.EnterFight();
    }

    sealed class RecordRow(SceneObject root, Action<ArenaBattleRecord> onRevenge, Action<ArenaBattleRecord> onWrite) : UIWidgetBase(root)
    {
        [PopupField("name")] Text label;
        [PopupField("time")] Text time;
        [PopupField("Flag/Icon")] Image flag;
        [PopupField("Head_q5")] SceneObject head;
        [PopupField("integral/BG/PowerText")] Text points;
        [PopupField("rank/BG/PowerText")] Text places;
        [PopupField("button_mail")] SceneObject mail;
        [PopupField("canreward")] SceneObject revenge;

        PlayerIconWidget portrait = null!;

        public void SetData(ArenaBattleRecord record)
        {
            label.Value = UIHelper.PlainName(record.head.name);
            time.Value = UIHelper.FormatTimeAgo(record.Ts * 1000);
            UIHelper.SetNation(flag, record.NationalFlag);
            portrait.InitData(record.head);

            ShowPoints(record.Score);
            ShowRanks(record.RankUpdate);
            ShowOutcome(record.tp);

            mail.Active = !record.isRobot;
            mail.OnClick(() => onWrite(record));
            revenge.OnClick(() => onRevenge(record));
        }

        protected override void OnInit()
        {
            portrait = new PlayerIconWidget(head);
            rootObj.Child("Red_node").Active = false;
        }

        void ShowPoints(int change)
        {
            points.Value = $"{change:+0;-0;0}";
            points.Color = Theme.Color(change > 0 ? "gain" : "loss");
        }

        void ShowRanks(int change)
        {
            places.Value = $"{Math.Abs(change)}";
            places.Color = change == 0 ? Color.White : Theme.Color(change > 0 ? "gain" : "loss");
            places.SceneObject.Child("green").Active = change > 0;
            places.SceneObject.Child("red").Active = change < 0;
        }

        void ShowOutcome(ArenaBattleTp outcome)
        {
            bool isWon = outcome is ABT_ChanllengeSuccess or ABT_DefendSuccess;
            rootObj.Child("Victory_BG").Active = isWon;
            rootObj.Child("Victory").Active = isWon;
            rootObj.Child("Defeat_BG").Active = !isWon;
            rootObj.Child("Defeat").Active = !isWon;
            revenge.Active = !isWon;

            // In the template, the pictures' names are numbers.
            string picture = outcome switch
            {
                ABT_ChanllengeFailed => "1",
                ABT_ChanllengeSuccess => "2",
                ABT_DefendSuccess => "4",
                _ => "3",
            };
            foreach (var icon in rootObj.Child("battle_icon").Children) icon.Active = icon.Name == picture;
        }
    }
}
