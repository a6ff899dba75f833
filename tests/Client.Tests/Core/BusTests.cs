using G4;
using static Common.TEventType;

namespace Client.Tests;

public class BusTests
{
    readonly List<string> heard = [];

    [Fact]
    public void An_event_calls_the_handlers_that_were_registered_when_it_fired() => Modules.Run(() =>
    {
        EventMgr.RegisterEvent(GoldChange, () => heard.Add("replaced"), "a");
        EventMgr.RegisterEvent(GoldChange, () => throw new InvalidOperationException("boom"), "b");
        EventMgr.RegisterEvent(GoldChange, () => heard.Add("c"), "c");
        EventMgr.RegisterEvent(GoldChange, () =>
        {
            heard.Add("a");
            EventMgr.UnregisterEvent("b");
            EventMgr.UnregisterEvent(GoldChange, "c");
            EventMgr.RegisterEvent(GoldChange, () => heard.Add("d"), "d");
        }, new string('a', 1));

        EventMgr.FireEvent(GoldChange);
        EventMgr.FireEvent(GoldChange);

        Assert.Equal(["a", "c", "a", "d"], heard);
        Assert.Contains("boom", Assert.Single(Stage.TakeErrors()));
    });

    [Fact]
    public void A_nested_event_leaves_the_outer_arguments_untouched() => Modules.Run(() =>
    {
        EventMgr.RegisterEvent(HeroPowerUp, () => EventMgr.FireEvent(HeroPowerDown, 2L, 20L), "first");
        EventMgr.RegisterEvent(HeroPowerDown, (long hero, long power) => heard.Add($"{hero} fell from {power}"), this);
        EventMgr.RegisterEvent(HeroPowerUp, (long hero, long power) => heard.Add($"{hero} rose from {power}"), this);

        EventMgr.FireEvent(HeroPowerUp, 1L, 10L);

        Assert.Equal(["2 fell from 20", "1 rose from 10"], heard);
    });

    [Fact]
    public void A_callback_receives_only_as_many_arguments_as_it_declares() => Modules.Run(() =>
    {
        EventMgr.RegisterEvent(OnUIHeroLvBack, () => heard.Add("nothing"), "a");
        EventMgr.RegisterEvent(OnUIHeroLvBack, (long hero) => heard.Add($"{hero}"), "b");
        EventMgr.RegisterEvent(OnUIHeroLvBack, (long hero, int level, long power) => heard.Add($"{hero} {level} {power}"), "c");
        EventMgr.RegisterEvent(MailNewMail, (IEnumerable<MailBoxType>? boxes) => heard.Add($"{boxes?.Count()}"), "d");

        EventMgr.FireEvent(OnUIHeroLvBack, 1L, 2, 3L);
        EventMgr.FireEvent(MailNewMail, new List<MailBoxType> { default });

        Assert.Equal(["nothing", "1", "1 2 3", "1"], heard);
    });

    [Fact]
    public void A_table_can_only_fire_events_without_arguments() => Modules.Run(() =>
    {
        EventMgr.RegisterEvent(GoldChange, () => heard.Add("gold"), this);
        EventMgr.RegisterEvent(HeroPowerUp, () => heard.Add("power"), this);

        foreach (string? name in new[] { "GoldChange", "HeroPowerUp", "NoSuchEvent", null })
            EventMgr.FireByName(name);

        Assert.Equal(["gold"], heard);
        Assert.Contains("HeroPowerUp", Assert.Single(Stage.TakeErrors()));
    });

    [Fact]
    public void An_event_from_another_thread_arrives_with_the_next_frame_and_skips_destroyed_objects() => Modules.Run(() =>
    {
        var window = new SceneObject("window");
        EventMgr.RegisterEvent(PlayerPowerChange, () => heard.Add("destroyed"), window);
        EventMgr.RegisterEvent(PlayerPowerChange, (long power) => heard.Add($"{power} {ThreadMgr.IsMainThread()}"), this);
        window.DestroyNow();

        var worker = new Thread(() => EventMgr.FireEvent(PlayerPowerChange, 5L));
        worker.Start();
        worker.Join();
        Assert.Empty(heard);
        Stage.Step();

        Assert.Equal(["5 True"], heard);
    });

    [Fact]
    public void Handlers_may_register_and_unregister_during_a_dispatch() => Modules.Run(() =>
    {
        MessageMgr.RegisterMsg<GMAck>("first", _ =>
        {
            MessageMgr.RegisterMsg<GMAck>("new", _ => heard.Add("new"));
            MessageMgr.UnregisterMsg<GMAck>("by class");
            MessageMgr.UnregisterMsg("everywhere");
        });
        foreach (string name in new[] { "by class", "everywhere", "last" })
            MessageMgr.RegisterMsg<GMAck>(name, _ => heard.Add(name));

        Receive(new GMAck());
        Receive(new GMAck());

        Assert.Equal(["by class", "last", "last", "new"], heard);
    });

    [Fact]
    public void An_answer_goes_to_the_first_requester_and_a_reconnect_drops_pending_requests() => Modules.Run(() =>
    {
        PType.RegisterAll();
        MessageMgr.RegisterMsg<MakeRewardAck>(this, _ => heard.Add("handler"));
        MessageMgr.Ask(new MakeRewardReq(), _ => heard.Add("first"), silentRefusal: true);
        MessageMgr.Ask(new MakeRewardReq(), _ => heard.Add("second"));
        Assert.True(MessageMgr.IsRefusalSilent(typeof(MakeRewardAck)));

        Receive(new MakeRewardAck());
        Assert.False(MessageMgr.IsRefusalSilent(typeof(MakeRewardAck)));
        Receive(new MakeRewardAck());
        Receive(new MakeRewardAck());
        MessageMgr.Ask(new MakeRewardReq(), _ => heard.Add("lost"));
        MessageMgr.ClearCallbacks();
        Receive(new MakeRewardAck());

        Assert.Equal(["handler", "first", "handler", "second", "handler", "handler"], heard);
    });

    [Fact]
    public void A_handler_registered_again_after_its_removal_stays_registered() => Modules.Run(() =>
    {
        MessageMgr.RegisterMsg<GMAck>(this, _ => heard.Add("old"));
        MessageMgr.UnregisterMsg<GMAck>(this);
        MessageMgr.RegisterMsg<GMAck>(this, _ => heard.Add("new"));

        Receive(new GMAck());

        Assert.Equal(["new"], heard);
    });

    [Fact]
    public void Invalid_and_unknown_messages_reach_no_handler() => Modules.Run(() =>
    {
        PType.RegisterAll();
        MessageMgr.RegisterMsg<AuthAck>(this, answer => heard.Add(answer.accessToken));
        byte[] body = MessageMgr.MsgToBytes(new AuthAck { accessToken = "a long one" });
        int cut = body.AsSpan().IndexOf("long"u8);

        foreach (byte[] frame in new[] { body[..cut], [1, 2, 3, 4], body })
            NetMsgMgr.AddMsg(NetMsgData.FromByte(frame));
        Stage.Until(() => NetMsgMgr.GetMsgQueueSize() == 0);

        Assert.Equal(["a long one"], heard);
        Assert.Equal(2, Stage.TakeErrors().Length);
    });

    [Fact]
    public void A_request_callback_receives_every_answer_after_the_handlers() => Modules.Run(() =>
    {
        PType.RegisterAll();
        MessageMgr.RegisterMsg<RallyHornAddAck>(this, _ => heard.Add("handler"));
        MessageMgr.Send(new RallyHornAddReq(), _ => heard.Add("callback"));
        MessageMgr.Send(new RallyHornAddReq());

        Receive(new RallyHornAddAck());
        Receive(new RallyHornAddAck());

        Assert.Equal(["handler", "callback", "handler", "callback"], heard);
    });

    [Fact]
    public void Only_successful_answers_update_the_access_token() => Modules.Run(() =>
    {
        var info = new PlatformInfo();
        info.Init();
        EventMgr.RegisterEvent(UpdateAccessToken, heard.Add, this);

        Receive(new AuthAck { accessToken = "one", accountID = 7 });
        Receive(new AuthAck { errCode = ErrCodeServerNotFound, accessToken = "refused", accountID = 8 });
        Receive(new UpdateTokenAck());
        Receive(new UpdateTokenAck { accessToken = "two" });

        Assert.Equal(["one", "two"], heard);
        Assert.Equal(("two", 7), (info.accessToken, info.accountID));
    });

    [Fact]
    public void The_latest_kick_notice_decides_whether_another_login_caused_it() => Modules.Run(() =>
    {
        GameNetUtils.Init();
        Receive(new KickoutNtf { reason = KickoutReasonOtherLogin });
        Assert.True(GameNetUtils.KickoutIsOtherLogin);
        Receive(new KickoutNtf { reason = KickoutReasonByGM });
        Assert.False(GameNetUtils.KickoutIsOtherLogin);
    });

    [Fact]
    public void Red_dots_add_up_from_the_leaf_to_the_root() => Modules.Run(() =>
    {
        var chat = new RedPointDesc("Chat", new("Root"));
        var dots = new RedPointModule(new Tree([new("A", chat), new("B", chat), new(""), new("Ignored", chat)]));
        dots.SetRedPointNumOfNode("B", 2);
        EventMgr.RegisterEvent(RedPointNumChange, (int _, string node) => heard.Add($"{node} {dots.GetRedPointNumOfNode(node)}"), this);

        dots.AddRedPointNumOfNode("A", 3);
        dots.SetRedPointNumOfNode("A", 3);
        dots.AddRedPointNumOfNode("A", -1);
        dots.SetRedPointNumOfNode("Chat", 9);
        dots.SetRedPointNumOfNode("Ignored", 1);
        dots.RemoveNodeFromTree("Chat");

        Assert.Equal(["A 3", "Chat 5", "Root 5"], heard);
        Assert.Equal((-1, 5), (dots.GetRedPointNumOfNode("B"), dots.GetRedPointNumOfNode("Root")));
    });

    static void Receive(IMessage message) => MessageMgr.Notify(message.GetType(), message);

    sealed record Tree(IReadOnlyList<RedPointDesc> TreeConfig) : RedPointConfig;
}
