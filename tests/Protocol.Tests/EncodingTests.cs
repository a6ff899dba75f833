namespace Protocol.Tests;

public class EncodingTests
{
    /// <summary>The remaining bytes of a short nested length, after its first byte. Such lengths are always padded to five bytes.</summary>
    const string Pad = "80 80 80 00";
    const string Empty = "80 " + Pad;
    const string MinusOne = "FF FF FF FF FF FF FF FF FF 01";

    static TypIDVal Item => new() { typ = "item", ID = 1, val = 5 };

    static readonly (IMessage Message, string Hex)[] Known =
    [
        (Item, "0A 04 69 74 65 6D 10 01 18 05"),
        (new ActvExchangeAck { awards = [Item] }, $"12 8A {Pad} 0A 04 69 74 65 6D 10 01 18 05"),
        (new Coord { X = -1 }, $"08 {MinusOne}"),
        (new ClientInfo { googleAid = "a", accountName = "é", latitude = -0.0 }, "82 01 01 61 82 02 02 C3 A9"),
        (new CharacterLoginReq { isReconnect = true }, "38 01"),
        (new HeroLockReq(), $"12 {Empty}"),
        (new AdventureState { lastBuffTime = -1 }, $"18 {MinusOne}"),
        (new PropertyUnion(), ""),
        (new PropertyUnion { altar = new() }, $"AA 01 {Empty}"),
        (new PlayerMapUnitsReq(), $"0A {Empty}"),
        (new WildMapViewAck(), $"12 {Empty}"),
        (new DelEntitiesNtf { ids = [1, 300] }, $"0A 83 {Pad} 01 AC 02"),
        (new EntitiesNtf { entities = [null] }, $"0A {Empty}"),
        (new MailModule { mailModuleCfgID = 17131001, text = new() }, $"08 F9 CB 95 08 12 {Empty}"),
        (new MailModule { scoutBuilding = new() }, $"BA 02 {Empty}"),
        (new MailTextArg { type = (MailTextArgType)7 }, "08 07"),
        (new MailTextArg { type = (MailTextArgType)1, i32v = 0 }, "08 01"),
        (new MailTextArg { i32v = -1 }, "10 01"),
        (new MailTextArg { i32v = -1, fltv = 1.5f }, "25 00 00 C0 3F"),
        (new MailHead { title = new() }, $"22 {Empty}"),
        (new ReadMailReq { mailIds = [7, 300] }, $"0A 83 {Pad} 07 AC 02"),
        (new DelMailReq(), $"0A {Empty}"),
        (new GetAttachmentAck { errCode = (ErrCode)8004 }, $"0A {Empty} 10 C4 3E"),
        (new DelBoxMailReq { boxID = 5 }, "08 05"),
        (new SendMailReq { targetID = [9], mailHead = "Hi", filters = [3] }, $"0A 81 {Pad} 09 12 02 48 69 2A 81 {Pad} 03"),
        (new SendMailReq(), $"0A {Empty} 2A {Empty}"),
        (new SendMailCDNtf { addr = (MailAddrType)1 }, "08 01"),
        (new SendUnionMailTimesAck { times = 3 }, "10 03"),
        (new DeleteChatRoomReq { roomName = "r1" }, "0A 02 72 31"),
        (new DelFeedAgentAck { playerID = 5, errorCode = (ErrCode)8016 }, "08 05 18 D0 3E"),
        (new MailContentBattleInfo { win = true }, "28 01"),
        (new MailContentPlunder { AttackerState = BattleResultWin, DefenderState = BattleResultDead },
            "08 01 10 02"),
        (new MailContentBattleButton { bReportID = 1 }, "40 01"),
        (new MailContentBattleLossInfo { battleLossBrief = new() }, $"0A {Empty}"),
        (new MailContentScoutRelayInfo { relayIdx = 1, fillPct = 100 }, "08 01 10 64"),
        (new MailContentScoutTech { tech = new(), intllLvl = 3 }, $"0A {Empty} 10 03"),
        (new MailContentScoutBuilding { unionFlag = uint.MaxValue }, "28 FF FF FF FF 0F"),
        (new MailContentDefenseTower { level = -1 }, $"08 {MinusOne}"),
        (new MailContentCreateConvoy { convoyCfgid = 300 }, "08 AC 02"),
        (new MailContentUnionOfficialBuff { buffs = [1, 2] }, $"1A 82 {Pad} 01 02"),
        (new ChatRoomDelNtf { roomName = "r1" }, "0A 02 72 31"),
        (new CreateChatRoomReq { memberIDs = [5] }, $"0A 81 {Pad} 05"),
        (new SetChatRoomAuthorityReq { RoomName = "a" }, $"0A 01 61 1A {Empty} 22 {Empty} 2A {Empty}"),
        (new ChatRoom { authority = { [18110005] = 7 } }, $"3A 87 {Pad} 08 B5 AC D1 08 10 07"),
        (new CrossChatAck { errCode = (ErrCode)8028, chatCount = 10 }, "08 DC 3E 10 0A"),
        (new UnPinMessageReq { roomName = "r1" }, "0A 02 72 31"),
        (new MarqueeNtf { id = "k", args = ["a", "", "b"] }, "0A 01 6B 12 01 61 12 00 12 01 62"),
        (new PlayerChatBlockReq { targetId = 7, action = ChatBlockAction.ChatBlockAdd }, "08 07 10 01"),
        (new PlayerMuteRecordAck { players = [5, 6] }, $"0A 82 {Pad} 05 06"),
        (new MutePlayerAck { mutePlayerID = 7, errCode = (ErrCode)16002 }, "08 07 10 82 7D"),
        (new PlayerChatBlockInfoListAck { players = [new()] }, $"0A {Empty}"),
        (new GetPlayerHeadInfoReq { targetID = [5] }, $"0A 81 {Pad} 05"),
        (new PlayerQueryReq { targetId = 7 }, "08 07"),
        (new QueryPlayerReq { name = "ab" }, "0A 02 61 62"),
        (new GetPlayerHeadInfoAck { heads = { [7] = new() { ID = 7 } } }, $"12 8A {Pad} 08 07 12 82 {Pad} 08 07"),
        (new GetPlayerHeadInfoAck { heads = { [7] = null } }, $"12 82 {Pad} 08 07"),
        (new FriendApplyOptReq { opt = RelationOpt.ApplyRefuse, targetId = 7 }, "08 01 10 07"),
        (new PullPostListReq { timestamp = long.MaxValue, type = PostListTypeHot, numOfPosts = 8 },
            "08 FF FF FF FF FF FF FF FF 7F 10 02 18 08"),
        (new NtfLike { players = [5, 6] }, $"12 82 {Pad} 05 06"),
        (new MessagePushState { pushSwitch = true, funcSwitch = { [3] = false } }, $"08 01 12 82 {Pad} 08 03"),
        (new Actv { actvID = 5, cfgID = 3 }, "08 05 10 03"),
        (new Chest { chestId = 7, state = DailyChestType.ChestStateFinish }, "08 07 18 01"),
        (new ChestChangeNtf { chestId = 7, state = DailyChestType.ChestStateFinish }, "08 07 10 01"),
        (new GetQuestRewardAck { errCode = ErrCodeServerNotFound }, "20 05"),
        (new MobilizeQuestRandomReq { quality = [1, 2, 3] }, $"0A 83 {Pad} 01 02 03"),
        (new QuestChangeNtf { id = 1, cfgID = 2, questType = (QuestType)4, status = 3, state = (QuestState)1 },
            "08 01 10 02 18 04 20 03 28 01"),
        (new Achieve { cfgID = 1, state = AchieveStateType.AchieveStateNotReward }, "08 01 18 02"),
        (new AchieveUpdateReq { value = 4294967296 }, "18 80 80 80 80 10"),
        (new NewsData { meta = ["", ""] }, "3A 00 3A 00"),
    ];

    public EncodingTests() => PType.RegisterAll();

    [Fact]
    public void Known_messages_are_encoded_byte_for_byte_and_read_back() => Assert.All(Known, known =>
    {
        string expected = known.Hex.Replace(" ", "");
        Assert.Equal(expected, Convert.ToHexString(known.Message.ToBytes()));
        Assert.Equal(expected, Convert.ToHexString(known.Message.Snapshot().ToBytes()));
    });

    [Theory]
    [InlineData("a short nested length", typeof(PositionInfo), "0A 02 08 05", $"0A 82 {Pad} 08 05")]
    [InlineData("a nested field twice: no merging", typeof(PositionInfo), "0A 02 08 05 0A 02 10 06", $"0A 82 {Pad} 10 06")]
    [InlineData("a packed list twice", typeof(DelEntitiesNtf), "0A 01 01 0A 01 02", $"0A 82 {Pad} 01 02")]
    [InlineData("a packed list sent unpacked", typeof(DelEntitiesNtf), "08 01", $"0A {Empty}")]
    [InlineData("a known number of another wire type", typeof(Coord), "0D 01 02 03 04 10 01", "10 01")]
    [InlineData("unknown fields of all kinds", typeof(Coord), "18 01 21 0102030405060708 2A 01 00 33 08 01 34 3E 3F 08 01", "08 01")]
    [InlineData("an empty map entry", typeof(ChatRoom), "3A 00", "")]
    [InlineData("a map entry without a key", typeof(ChatRoom), "3A 04 18 01 10 07", $"3A 82 {Pad} 10 07")]
    [InlineData("a later member of a one-of", typeof(MailTextArg), "10 01 2A 01 61", "2A 01 61")]
    public void Input_that_differs_from_our_own_encoding_is_read_correctly(string what, Type type, string input, string ours)
    {
        var message = (IMessage)Activator.CreateInstance(type)!;

        message.Decode(new CodedInputStream(Samples.Bytes(input)));

        Assert.Equal((what, ours.Replace(" ", "")), (what, Convert.ToHexString(message.ToBytes())));
    }

    [Fact]
    public void Streams_carry_a_message_longer_than_their_buffer()
    {
        var message = new CityAck { city = new() { buildings = [.. Enumerable.Range(1, 100).Select(i => new Building { ID = i })] } };
        var file = new MemoryStream();
        using (var writer = new CodedOutputStream(file, bufferSize: 8, leaveOpen: true)) message.Encode(writer);

        // 100 buildings with 8 bytes each, and an empty packed list with 6 bytes.
        Assert.Equal("0AA686808000", Convert.ToHexString(file.ToArray()[..6]));
        foreach (var input in new Stream[] { file, new BufferedStream(file) })
        {
            file.Position = 0;
            var back = new CityAck();
            back.Decode(new CodedInputStream(input, leaveOpen: true));
            Assert.Equal(100, back.city.buildings[^1].ID);
        }
    }

    [Fact]
    public void A_message_reports_its_result_under_any_field_name()
    {
        IMessage[] refused =
        [
            new AuthAck { errCode = ErrCodeFramework }, new ErrCodeNtf { err = ErrCodeFramework },
            new DelFeedAgentAck { errorCode = ErrCodeFramework }, new CheckUnionCreateStrAck { checkRet = ErrCodeFramework },
        ];

        Assert.All(refused, message => Assert.Equal(ErrCodeFramework, Assert.IsAssignableFrom<IResultMessage>(message).Result));
        Assert.IsNotAssignableFrom<IResultMessage>(new HeartBeatAck());
    }

    [Fact]
    public void Only_a_field_named_errCode_reaches_the_hook()
    {
        int thread = Environment.CurrentManagedThreadId;
        List<ErrCode> seen = [];
        PType.OnMessageGotErrorCode = code =>
        {
            if (Environment.CurrentManagedThreadId == thread) seen.Add(code);
        };

        new AuthAck { errCode = ErrCodePfAuthFailed }.Copy();
        new AuthAck { accountID = 1 }.Copy();
        new ErrCodeNtf { err = ErrCodeFramework }.Copy();
        PType.OnMessageGotErrorCode = null;

        Assert.Equal([ErrCodePfAuthFailed], seen);
    }

    [Fact]
    public void A_one_of_holds_one_member_and_resets_only_that()
    {
        var argument = new MailTextArg { strv = "text", i64v = 9 };
        argument.Resetstrv();
        Assert.Equal("", argument.strv);
        Assert.Equal(9, argument.i64v);
        Assert.True(argument.ShouldSerializei64v());

        argument.coordv = null;
        Assert.False(argument.ShouldSerializecoordv() || argument.ShouldSerializei64v());
        Assert.True(new MailModule { text = null }.ShouldSerializetext());
    }
}
