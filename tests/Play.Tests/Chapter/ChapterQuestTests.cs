using cspb;
using static cspb.QuestState;

namespace Testing.Chapter;

public sealed class ChapterQuestTests
{
    const int TenDraws = 2, TenMerges = 3;

    static ChapterQuestInfo Chapter => ChapterTaskGameData.I.mChapterQuestInfo;

    [Fact]
    public void The_client_counts_its_own_kinds_and_reports_a_finished_quest_once() => Play.AtStage(6, game =>
    {
        Receive(Quest(TenDraws, status: 8), Quest(TenMerges, status: 3));

        for (int i = 0; i < 3; i++) EventMgr.FireEvent(TEventType.TrainSolider_Client);
        EventMgr.FireEvent(TEventType.ComposeSolider_Client);
        Assert.Equal([(10L, QuestStateFinish), (4, QuestStateGoOn)], Chapter.chapterQuests.Select(quest => (quest.Process, quest.state)));
        game.Seconds(.5f);
        Assert.Equal([TenDraws], game.Recorder.All<AdventureQuestSyncReq>().Select(request => request.questId));

        Receive(Quest(TenMerges, status: 1));
        Assert.Equal(4, Chapter.chapterQuests.Single().Process);
    });

    [Fact]
    public void Nothing_is_counted_before_the_chapter_quests_have_opened() => Play.AtStage(1, _ =>
    {
        Cfg.G.CUnlockConfig.GetUnlockConfigByKey("ChapterQuestOpenLV")!.Level = 2;
        Receive(Quest(TenDraws, status: 8));

        EventMgr.FireEvent(TEventType.TrainSolider_Client);

        Assert.Equal(8, Chapter.chapterQuests.Single().Process);
    });

    [Fact]
    public void The_rewards_of_a_stage_fly_to_their_places_on_the_main_screen() => Play.AtStage(7, game =>
    {
        var award = new CLevel
        {
            Award =
            [
                new() { Typ = "vm", Id = Cfg.CfgConst.GoldId, Val = 800 }, new() { Typ = "item", Id = 1031, Val = 2 },
                new() { Typ = "formasoldier", Id = 102003, Val = 5 },
            ],
        };
        PopupManager.I.ShowPanel<UIChapterBoxAwardPop>(new UIChapterAwardData { levelCfg = award });
        game.Within(2, () => game.IsShown("Cards/0"));
        game.Seconds(.6f);
        Tour.Add("prize-flights");
        Assert.False(game.IsShown("Root/Coin"));

        game.Seconds(.8f);
        Assert.InRange(Vector2.Distance(game.PlaceOf("Cards/0"), game.PlaceOf("Menu/Hero")), 0, Screen.Width / 20f);
        game.Within(2, () => !PopupManager.I.AnyPopup);
    }, window: true);

    static R8Quest Quest(int rowId, long status) => new() { cfgID = rowId, status = status, questType = QuestType.QuestTypeMain };

    static void Receive(params R8Quest[] quests) => MessageMgr.Notify(
        typeof(QuestInfoAck), new QuestInfoAck { cqInfo = new() { curChapterID = 1, isUnlock = true, chapterQuests = [.. quests] } });
}
