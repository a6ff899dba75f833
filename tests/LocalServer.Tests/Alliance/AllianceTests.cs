using Game.Config;

namespace LocalServer.Tests;

public sealed class AllianceTests
{
    const int Minute = 60, Hour = 3600;

    [Fact]
    public void Accepting_an_invitation_with_one_tap_makes_the_player_a_member()
    {
        var player = TestPlayer.AtAllianceStage();
        var invitation = player.Ask(new UnionQuickRecommendReq()).union;

        var answer = player.Ask(new JoinUnionReq { unionID = invitation.ID });

        Assert.Equal(ErrCodeSuccess, answer.errCode);
        Assert.False(answer.isApply);
        Assert.Equal(["JoinUnionNtf", "UnionNtf"], player.Names[..2]);
        Assert.Equal("JoinUnionAck", player.Names[^1]);
        var members = player.Got<UnionNtf>().members;
        Assert.Contains(members, member => member.playerID == player.Id);
        Assert.InRange(members.Count, 20, 30);
        Assert.Equal(5, members.DistinctBy(member => member.ClassCfgID).Count());
        Assert.True(members.DistinctBy(member => member.logoutTS).Count() > 5);
        Assert.Equal(invitation.ID, player.Player.Describe().unifyInfo.unionID);
    }

    [Fact]
    public void Neighbours_answer_a_join_request_within_a_minute()
    {
        var player = TestPlayer.AtAllianceStage();
        long asked = player.Ask(new RecommendUnionReq()).result.First(alliance => alliance is { needApply: true, limitLv: 1 }).ID;

        Assert.True(player.Ask(new JoinUnionReq { unionID = asked }).isApply);
        Assert.Equal(0, player.Player.Describe().unifyInfo.unionID);
        player.Pass(Minute);

        Assert.True(player.Got<UnionApplyResponseNtf>().isAgree);
        Assert.Equal(asked, player.Player.Describe().unifyInfo.unionID);
    }

    [Fact]
    public void Leaving_frees_the_player_and_keeps_the_other_members()
    {
        var player = TestPlayer.InAlliance();
        long id = player.Alliance.Id;
        int members = player.Alliance.Members.Count;

        player.Ask(new QuitUnionReq());

        player.Got<QuitUnionNtf>();
        Assert.Equal(0, player.Player.Describe().unifyInfo.unionID);
        Assert.Equal(members - 1, player.Feature<AllianceBookFeature>().Find(id)!.Members.Count);
        Assert.True(player.Player.Describe().unifyInfo.unionJoined);

        // The recommendations leave out the alliance that the player has just left.
        Assert.NotEqual(id, player.Ask(new UnionQuickRecommendReq()).union.ID);
        Assert.NotEqual(id, player.Ask(new QuickJoinUnionReq()).unionID);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Members_chat_and_those_who_just_wrote_are_shown_as_online(bool isFounder)
    {
        var player = isFounder ? TestPlayer.Founder().Restart(secondsDown: 24 * Hour) : TestPlayer.InAlliance();
        string room = ChatAddress.OfAlliance(player.Alliance.Id);
        int heard = 0;
        for (int time = 0; time < 2 * Hour; time += Minute)
        {
            player.Pass(Minute);
            long now = player.Player.NowMilliseconds;
            foreach (var line in player.Feature<ChatArchiveFeature>().NeighbourLines(room, player.Player, now - Minute * 1000, now))
            {
                Assert.True(player.Feature<PresenceFeature>().Of(player.Alliance.Find(line.Speaker)!).IsOnline);
                heard++;
            }
        }

        Assert.True(heard > 5);
    }

    [Fact]
    public void New_members_join_the_alliance_of_a_founder()
    {
        var player = TestPlayer.Founder();

        player.Pass(2 * Minute);
        Assert.Equal(2, player.Got<UnionNtf>().members.Count);
        Assert.Empty(player.Alliance.Posts); // the founder isn't greeted as a new member

        for (int step = 0; step < 58; step++) player.Pass(Minute);
        Assert.Equal(6, player.Alliance.Members.Count);

        player = player.Restart(secondsDown: 24 * Hour);
        Assert.InRange(player.Alliance.Members.Count, 20, 25);

        // None has joined at the login itself, and each is greeted at the time of joining.
        var times = player.Alliance.Members.Skip(1).Select(member => member.Since).ToList();
        Assert.Equal(times.Count, times.Select(time => time / (Minute * 1000)).Distinct().Count());
        var news = player.World.Chats.Peek<ChatLog>().In(ChatAddress.OfAlliance(player.Alliance.Id)).Where(line => line.Speaker == 0);
        Assert.Equal(times, news.Select(line => line.Time));
    }

    [Fact]
    public void Where_joining_needs_a_request_newcomers_wait_for_the_answer()
    {
        var player = TestPlayer.Founder(onRequest: true);
        player.Pass(10 * Minute);
        var waiting = player.Got<UnionNtf>().applies;
        Assert.Equal(2, waiting.Count);

        player.Ask(new HandleUnionApplyReq { targetPlayerID = waiting[0].ID, isAgree = true });
        player.Ask(new HandleUnionApplyReq { targetPlayerID = waiting[1].ID });

        Assert.Equal([player.Id, waiting[0].ID], player.Alliance.Members.Select(member => member.Id));
        Assert.Empty(player.Alliance.Requests);
    }

    [Fact]
    public void A_declined_or_removed_applicant_doesnt_return_the_same_day()
    {
        var player = TestPlayer.Founder(onRequest: true);
        player.Pass(10 * Minute);
        long[] turnedAway = [.. player.Alliance.Requests.Keys];
        Assert.Equal(2, turnedAway.Length);
        player.Ask(new HandleUnionApplyReq { targetPlayerID = turnedAway[0] });
        player.Ask(new HandleUnionApplyReq { targetPlayerID = turnedAway[1], isAgree = true });
        player.Ask(new RemoveUnionMemberReq { targetPlayerID = turnedAway[1] });

        player = player.Restart(secondsDown: 12 * Hour);

        Assert.InRange(player.Alliance.Requests.Count, 10, 20);
        Assert.Empty(player.Alliance.Requests.Keys.Intersect(turnedAway));
    }

    [Fact]
    public void A_neighbour_who_becomes_leader_answers_the_pending_requests()
    {
        var player = TestPlayer.Founder(onRequest: true);
        player.Pass(10 * Minute);
        long[] waiting = [.. player.Alliance.Requests.Keys];
        player.Ask(new HandleUnionApplyReq { targetPlayerID = waiting[0], isAgree = true });
        player.Ask(new UnionLeaderTransferReq { targetPlayerID = waiting[0] });

        player.Pass(10 * Minute);

        Assert.NotNull(player.Alliance.Find(waiting[1]));
        Assert.Empty(player.Alliance.Requests);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_player_gets_a_letter_if_the_alliance_declines_the_request_or_closes_first(bool closes)
    {
        var leader = TestPlayer.Founder(onRequest: true);
        var asker = leader.Another().LogIn().ReachAllianceStage();
        Assert.True(asker.Ask(new JoinUnionReq { unionID = leader.Alliance.Id }).isApply);

        if (closes)
            leader.Send(new DisbandUnionReq());
        else
            leader.Send(new HandleUnionApplyReq { targetPlayerID = asker.Id });

        Assert.False(asker.Got<UnionApplyResponseNtf>().isAgree);
        Assert.Equal(ReportTemplate.Declined, asker.Player.Mailbox.Letters[^1].title.mailCfgID);
    }

    [Fact]
    public void A_player_admitted_while_away_isnt_removed_for_the_earlier_absence()
    {
        var leader = TestPlayer.Founder(onRequest: true);
        var other = leader.Another().LogIn().ReachAllianceStage();
        other.Send(new JoinUnionReq { unionID = leader.Alliance.Id });
        other.Player.Session!.Close();
        leader.Send(new UnionMemberKickOutSettingReq { settings = { [1] = new() { enable = true, hours = 24 } } });
        leader.Pass(25 * 3600);

        leader.Send(new HandleUnionApplyReq { targetPlayerID = other.Id, isAgree = true });
        leader.Pass(3600);
        Assert.NotNull(leader.Alliance.Find(other.Id));

        leader.Pass(24 * 3600);
        Assert.Null(leader.Alliance.Find(other.Id));
    }

    [Fact]
    public void Members_ask_a_player_who_leads_for_promotion_and_get_an_answer()
    {
        var player = TestPlayer.Founder().Restart(secondsDown: 48 * Hour);
        var (risen, refused) = (ListRankRequests()[0], ListRankRequests()[1]);
        Assert.Equal((2, 2), (risen.Rank, refused.Rank));

        Answer(risen.Id, rank: 2);
        Answer(refused.Id, rank: 1);

        Assert.Equal((2, 1), (player.Alliance.Find(risen.Id)!.Rank, player.Alliance.Find(refused.Id)!.Rank));
        Assert.DoesNotContain(ListRankRequests(), wish => wish == risen || wish == refused);
        Assert.Equal(ErrCodeUnionClassNotChange, Rank(refused.Id, rank: 1));

        (int Rank, long Id)[] ListRankRequests()
        {
            Assert.Equal(ErrCodeSuccess, player.Ask(new UnionAllOfficerApplyReq()).errCode);
            return [.. player.Received.OfType<ClassApplyRecord>()
                .SelectMany(record => record.applicants.Select(id => (CUnionClass.RankOf(record.cfgID), id)))];
        }

        void Answer(long id, int rank) => Assert.Equal(ErrCodeSuccess, Rank(id, rank));

        ErrCode Rank(long id, int rank) => player.Ask(
            new UnionMemberClassAdjustReq { targetPlayerID = id, targetClassID = CUnionClass.IdOf(rank) }).errCode;
    }

    [Fact]
    public void A_leader_can_grant_any_rank_that_members_ask_for()
    {
        var player = TestPlayer.Founder();
        for (int day = 0; day < 16; day++)
        {
            player = player.Restart(secondsDown: 24 * Hour);
            foreach (var member in player.Alliance.Members.Where(member => member.HasRankRequest).ToArray())
            {
                Assert.Equal(ErrCodeSuccess, player.Ask(new UnionMemberClassAdjustReq
                {
                    targetPlayerID = member.Id, targetClassID = CUnionClass.IdOf(member.WantedRank),
                }).errCode);
            }
        }
    }

    [Theory]
    [InlineData("AB", "Willows", ErrCodeUnionNickNameLenError)]
    [InlineData("A-B", "Willows", ErrCodeUnionNickNameLenError)]
    [InlineData("WIL", "Two words", ErrCodeNameContainInvalidChar)]
    [InlineData("WIL", "An endless alliance", ErrCodeUnionNameLenError)]
    [InlineData("oak", "Willows", ErrCodeUnionNickNameAlreadyExist)]
    public void A_refused_founding_costs_nothing(string tag, string name, ErrCode expected)
    {
        var player = TestPlayer.AtAllianceStage();
        player.Grant(Amount.Diamonds(1000));
        string before = player.SavedState();

        Assert.Equal(expected, player.Ask(new CreateUnionReq { nickName = tag, name = name, lang = 1 }).errCode);

        Assert.Equal(before, player.SavedState());
    }

    [Fact]
    public void Permissions_are_also_enforced_on_the_server()
    {
        var player = TestPlayer.InAlliance();
        long other = player.Alliance.Members.First(member => member.Rank == 1 && member.Id != player.Id).Id;
        string before = SaveFormat.ToText(player.Alliance);

        Assert.Equal(ErrCodeUnionAuthorityDenied, player.Ask(new RemoveUnionMemberReq { targetPlayerID = other }).errCode);
        Assert.Equal(ErrCodeUnionAuthorityDenied, player.Ask(new UpdateUnionNameReq { name = "Mine" }).errCode);
        Assert.Equal(ErrCodeUnionAuthorityDenied, player.Ask(new UnionLeaderTransferReq { targetPlayerID = player.Id }).errCode);
        Assert.Equal(ErrCodeUnionAuthorityDenied, player.Ask(new HandleUnionApplyReq { targetPlayerID = other }).errCode);

        Assert.Equal(before, SaveFormat.ToText(player.Alliance));
    }

    [Fact]
    public void A_leader_who_stays_away_is_replaced_and_one_who_is_there_is_not()
    {
        var player = InDesertedAlliance();
        long deserted = player.Alliance.Id;
        Assert.Equal(ErrCodeSuccess, player.Ask(new UnionLeaderDismissReq()).errCode);
        Assert.Equal(player.Id, player.Alliance.Leader.Id);

        var second = player.Another().LogIn().ReachAllianceStage();
        second.Ask(new JoinUnionReq { unionID = deserted });
        second.Pass(48 * Hour);
        Assert.Equal(ErrCodeUnionImpeachmentTimeLimit, second.Ask(new UnionLeaderDismissReq()).errCode);

        player.Player.Session!.Close();
        second.Pass(48 * Hour);
        Assert.Equal(ErrCodeSuccess, second.Ask(new UnionLeaderDismissReq()).errCode);
        var letter = player.Letters(ReportTemplate.LeaderReplaced).Last();
        Assert.Equal([second.Player.Head.name, player.Player.Head.name], letter.title.headline.args.Select(arg => arg.strv));
    }

    [Fact]
    public void A_leader_who_hands_over_to_a_new_member_becomes_an_officer_even_beyond_the_limit()
    {
        var player = TestPlayer.Founder().Restart(secondsDown: 24 * Hour);
        var others = player.Alliance.Members.Where(member => member.Id != player.Id).ToArray();
        foreach (var officer in others[..5]) officer.Rank = Member.OfficialRank;

        player.Ask(new UnionLeaderTransferReq { targetPlayerID = others[^1].Id });

        Assert.Equal((Member.LeaderRank, Member.OfficialRank), (others[^1].Rank, player.Alliance.Find(player.Id)!.Rank));
    }

    [Fact]
    public void An_officer_can_be_demoted_though_the_rank_below_is_full()
    {
        var player = TestPlayer.Founder().Restart(secondsDown: 24 * Hour);
        var others = player.Alliance.Members.Where(member => member.Id != player.Id).ToArray();
        others[0].Rank = Member.OfficialRank;
        foreach (var below in others[1..7]) below.Rank = 3;

        Assert.Equal(ErrCodeOverUnionClassMaxNum, SetRankThree(others[7]));
        Assert.Equal(ErrCodeSuccess, SetRankThree(others[0]));

        ErrCode SetRankThree(Member member) => player.Ask(
            new UnionMemberClassAdjustReq { targetPlayerID = member.Id, targetClassID = CUnionClass.IdOf(3) }).errCode;
    }

    [Theory]
    [InlineData(0, false, ErrCodeSuccess)]
    [InlineData(5 * Minute, false, ErrCodeUnionImpeachmentTimeLimit)]
    [InlineData(Hour, true, ErrCodeUnionImpeachmentTimeLimit)] // the leader has just logged in
    public void An_absent_leader_can_be_replaced_until_a_reminder_brings_them_back(int later, bool isRemindedAgain, ErrCode expected)
    {
        var player = InDesertedAlliance();
        player.Alliance.Find(player.Id)!.Rank = Member.OfficialRank;
        Remind();
        player.Pass(later);
        if (isRemindedAgain) Remind();

        Assert.Equal(expected, player.Ask(new UnionLeaderDismissReq()).errCode);

        void Remind() => Assert.Equal(
            ErrCodeSuccess, player.Ask(new UnionMemberMessagePushReq { targetId = player.Alliance.Leader.Id }).errCode);
    }

    /// <summary>Returns a member of an alliance whose leader has stopped playing.</summary>
    static TestPlayer InDesertedAlliance()
    {
        var player = TestPlayer.AtAllianceStage();
        var book = player.Feature<AllianceBookFeature>();
        player.Ask(new JoinUnionReq { unionID = book.All.First(alliance => alliance.Leader.AwaySince > 0).Id });
        return player;
    }

    [Fact]
    public void Nobody_wrote_on_the_board_before_they_were_a_member()
    {
        var player = TestPlayer.Founder();
        for (int hour = 0; hour < 24; hour++) player.Pass(Hour);
        var members = player.Alliance.Members.ToDictionary(member => member.Id, member => member.Since);
        Assert.True(members.Count > 3);

        var board = player.Ask(new GetUnionMessageReq { unionId = player.Alliance.Id }).umb;

        Assert.NotEmpty(board);
        Assert.All(board, post => Assert.True(post.timestamp >= members[post.playerId]));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_leader_whose_character_is_lost_is_replaced(bool hasMembers)
    {
        var founder = TestPlayer.Founder();
        long id = founder.Alliance.Id, lost = founder.Id, next = 0;
        if (hasMembers)
        {
            foreach (string device in (string[])["second", "third"])
            {
                var member = founder.Another(device).LogIn().ReachAllianceStage();
                member.Send(new JoinUnionReq { unionID = id });
                next = member.Id;
            }

            founder.Feature<AllianceBookFeature>().Open(id)!.Find(next)!.Rank = 3;
        }

        founder.World.Save();
        founder.LoseCharacter();

        var newcomer = founder.Restart();

        var listed = newcomer.Ask(new RecommendUnionReq()).result.Find(alliance => alliance.ID == id);
        Assert.Equal(hasMembers ? (next, 2) : (0, 0), (listed?.leaderID ?? 0, listed?.num ?? 0));
        Assert.Equal(0, newcomer.Feature<AllianceBookFeature>().AllianceIdOf(lost));
    }

    [Fact]
    public void A_player_is_told_at_once_when_invited_appointed_or_removed_by_another()
    {
        var leader = TestPlayer.Founder();
        var friend = leader.Another().LogIn().ReachAllianceStage();

        friend.Send(new PlayerChatBlockReq { targetId = leader.Id, action = ChatBlockAction.ChatBlockAdd });
        leader.AssertRefused(new UnionInviteReq { targetPlayerID = friend.Id }, ErrCodeFriendInBlackList);
        friend.Send(new PlayerChatBlockReq { targetId = leader.Id, action = ChatBlockAction.ChatBlockRm });
        leader.Ask(new UnionInviteReq { targetPlayerID = friend.Id });
        Assert.Equal(leader.Alliance.Id, friend.Got<UnionInvitedNtf>().ID);
        friend.Ask(new PlayerHandleUnionInviteReq { unionID = leader.Alliance.Id, isAgree = true });
        Assert.Contains(leader.Received.OfType<UnionNtf>().Last().members, member => member.playerID == friend.Id && member.isOnline);

        leader.Ask(new UnionMemberClassAdjustReq { targetPlayerID = friend.Id, targetClassID = 18110004 });
        var appointed = leader.Ask(new UnionSetOfficialReq { targetID = friend.Id, official = 1 });
        Assert.Equal(ErrCodeSuccess, appointed.errCode);
        Assert.Equal([0, 1], friend.Got<UnionOfficialNtf>().officials.Select(post => post.official));
        Assert.Empty(leader.Letters(ReportTemplate.OfficialAppointed)); // Otherwise its notice would replace the one of the appointment.
        var letter = friend.Letters(ReportTemplate.OfficialAppointed).Single();
        Assert.Equal((friend.Player.Head.name, 1), (
            letter.content.items[0].UnionOfficialBuff.name, letter.content.items[0].UnionOfficialBuff.official));
        Assert.Equal(500, friend.Feature<PropertyFeature>().Of(friend.Player)(GameConfig.AllianceMarchSpeedBuffId));

        leader.Ask(new RemoveUnionMemberReq { targetPlayerID = friend.Id });
        friend.Got<QuitUnionNtf>();
        Assert.Equal(ReportTemplate.Removed, friend.Player.Mailbox.Letters[^1].title.mailCfgID);
        Assert.Equal(0, friend.Feature<PropertyFeature>().Of(friend.Player)(GameConfig.AllianceMarchSpeedBuffId));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_called_member_is_told_by_whom_at_once_or_at_the_next_login_if_still_a_member(bool isRemovedBefore)
    {
        var leader = TestPlayer.Founder();
        var friend = leader.Ally();

        Call();
        Assert.Equal([leader.Player.Describe().unifyInfo.head.name], friend.Got<MarqueeNtf>().args);

        friend.Player.Session!.Close();
        friend.Received.Clear();
        Call();
        Assert.DoesNotContain(friend.Received, message => message is MarqueeNtf);
        if (isRemovedBefore) leader.Send(new RemoveUnionMemberReq { targetPlayerID = friend.Id });
        Assert.Equal(!isRemovedBefore, friend.Restart().Received.OfType<MarqueeNtf>().Any());

        void Call() => Assert.Equal(ErrCodeSuccess, leader.Ask(new UnionMemberMessagePushReq { targetId = friend.Id }).errCode);
    }

    [Fact]
    public void An_alliance_with_another_player_closes_a_day_later()
    {
        var leader = TestPlayer.Founder();
        var friend = leader.Ally();

        leader.Ask(new DisbandUnionReq());
        Assert.True(friend.Received.OfType<UnionNtf>().Last().disbandTimestamp > 0);

        // The leader cancels the closing, and then closes the alliance after all.
        leader.Pass(12 * Hour);
        leader.Ask(new DisbandUnionReq());
        Assert.Equal(0, friend.Received.OfType<UnionNtf>().Last().disbandTimestamp);
        leader.Ask(new DisbandUnionReq());
        leader.Pass(23 * Hour);
        Assert.NotEqual(0, friend.Player.Describe().unifyInfo.unionID);
        leader.Pass(2 * Hour);

        Assert.Equal(0, friend.Player.Describe().unifyInfo.unionID);
    }

    [Fact]
    public void A_new_leader_keeps_an_alliance_open_that_was_about_to_close()
    {
        var leader = TestPlayer.Founder();
        var friend = leader.Ally();
        leader.Ask(new DisbandUnionReq());

        leader.Ask(new UnionLeaderTransferReq { targetPlayerID = friend.Id });
        Assert.Equal(0, friend.Received.OfType<UnionNtf>().Last().disbandTimestamp);
        leader.Ask(new QuitUnionReq());
        leader.Pass(12 * Hour);

        // If the new leader closes the alliance, the one-day period starts anew.
        var third = leader.Another("third device").LogIn().ReachAllianceStage();
        third.Ask(new JoinUnionReq { unionID = friend.Alliance.Id });
        friend.Ask(new DisbandUnionReq());
        leader.Pass(13 * Hour);
        Assert.NotEqual(0, friend.Player.Describe().unifyInfo.unionID);
        leader.Pass(12 * Hour);
        Assert.Equal(0, friend.Player.Describe().unifyInfo.unionID);
    }

    [Fact]
    public void Recruits_join_until_the_alliance_is_full_and_then_recruiting_costs_nothing()
    {
        var player = TestPlayer.Founder().Restart(secondsDown: 24 * Hour);
        player.Grant(Amount.Diamonds(5000));
        while (!player.Alliance.IsFull)
        {
            int before = player.Alliance.Members.Count;
            Assert.Equal(ErrCodeSuccess, Call());
            for (int minute = 0; minute < 6; minute++) player.Pass(Minute);
            Assert.InRange(player.Alliance.Members.Count, before + 1, Alliance.MaxMembers);
        }

        long diamonds = player.Player.Assets.Diamonds;
        Assert.Equal(ErrCodeUnionMemberReachedMaxNum, Call());
        Assert.Equal(diamonds, player.Player.Assets.Diamonds);

        ErrCode Call() => player.Ask(new UnionRecruitReq()).errCode;
    }

    [Fact]
    public void A_promoted_member_can_be_demoted_to_the_lowest_rank_even_if_it_is_crowded()
    {
        var player = TestPlayer.Founder().Restart(secondsDown: 24 * Hour);
        long other = player.Alliance.Members.First(member => member.Rank == 1).Id;

        Assert.Equal([ErrCodeSuccess, ErrCodeSuccess], new[] { 2, 1 }.Select(rank =>
            player.Ask(
                new UnionMemberClassAdjustReq { targetPlayerID = other, targetClassID = CUnionClass.IdOf(rank) }).errCode));

        // The automatic promotion of the others must not undo it.
        player.Ask(new UnionPromotionClassOpenReq { unionClassCfgID = CUnionClass.IdOf(2), conditionIsOpen = true });
        Assert.Contains(player.Alliance.Members, member => member.Rank == 2);
        Assert.Equal(1, player.Alliance.Find(other)!.Rank);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)] // the alliance is now open to all
    public void A_waiting_applicant_can_join_once_invited_or_when_no_request_is_needed(bool isInvited)
    {
        var leader = TestPlayer.Founder();
        var friend = leader.Another().LogIn().ReachAllianceStage();
        leader.Ask(new UpdateUnionJoinConditionReq { needApply = true });
        Assert.True(Join().isApply);
        Assert.Equal(ErrCodeTheUnionHasApplied, Join().errCode);

        if (isInvited)
            leader.Ask(new UnionInviteReq { targetPlayerID = friend.Id });
        else
            leader.Ask(new UpdateUnionJoinConditionReq());

        var answer = Join();
        Assert.Equal(ErrCodeSuccess, answer.errCode);
        Assert.False(answer.isApply);
        Assert.Empty(leader.Alliance.Requests);

        JoinUnionAck Join() => friend.Ask(new JoinUnionReq { unionID = leader.Alliance.Id });
    }

    [Fact]
    public void Waiting_neighbours_join_when_they_are_invited_or_no_request_is_needed()
    {
        var player = TestPlayer.Founder(onRequest: true).Restart(secondsDown: 24 * Hour);
        int waiting = player.Alliance.Requests.Count;
        Assert.InRange(waiting, 20, 25);

        long[] invited = [.. player.Alliance.Requests.Keys.Take(10)];
        foreach (long id in invited) player.Ask(new UnionInviteReq { targetPlayerID = id });
        player.Pass(Minute);
        Assert.Equal(invited.Order(), player.Alliance.Members.Skip(1).Select(member => member.Id).Order());

        player.Ask(new UpdateUnionJoinConditionReq());

        Assert.Equal((waiting + 1, 0), (player.Alliance.Members.Count, player.Alliance.Requests.Count));
    }

    [Fact]
    public void Neighbours_who_didnt_meet_the_requirements_join_once_these_are_lowered()
    {
        var player = TestPlayer.Founder();
        player.Ask(new UpdateUnionLimitLvReq { level = 99 });
        player = player.Restart(secondsDown: 48 * Hour);
        Assert.Single(player.Alliance.Members);

        player.Ask(new UpdateUnionLimitLvReq { level = 1 });

        Assert.InRange(player.Restart(secondsDown: 30 * Hour).Alliance.Members.Count, 20, 25);
    }

    [Fact]
    public void An_invited_player_doesnt_need_the_required_castle_level()
    {
        var leader = TestPlayer.Founder();
        var friend = leader.Another().LogIn().ReachAllianceStage();
        leader.Ask(new UpdateUnionLimitLvReq { level = 20 });
        Assert.Equal(ErrCodeUnionApplyLevel, Join());

        leader.Ask(new UnionInviteReq { targetPlayerID = friend.Id });
        Assert.Equal(ErrCodeSuccess, Join());

        ErrCode Join() => friend.Ask(new JoinUnionReq { unionID = leader.Alliance.Id }).errCode;
    }

    [Fact]
    public void A_player_who_joined_another_alliance_no_longer_appears_among_the_applicants()
    {
        var leader = TestPlayer.Founder(onRequest: true);
        var friend = leader.Another().LogIn().ReachAllianceStage();
        leader.Received.Clear();
        friend.Ask(new JoinUnionReq { unionID = leader.Alliance.Id });
        Assert.Contains(leader.Got<UnionNtf>().applies, applicant => applicant.ID == friend.Id);

        leader.Received.Clear();
        Assert.Equal(ErrCodeSuccess, friend.Ask(new QuickJoinUnionReq()).errCode);
        Assert.DoesNotContain(leader.Got<UnionNtf>().applies, applicant => applicant.ID == friend.Id);
    }

    [Fact]
    public void An_invitation_stays_valid_until_its_receiver_has_unlocked_alliances()
    {
        var leader = TestPlayer.Founder();
        var newcomer = leader.Another().LogIn();
        leader.Ask(new UnionInviteReq { targetPlayerID = newcomer.Id });

        Assert.Equal(ErrCodeConditionFailed, newcomer.Ask(new JoinUnionReq { unionID = leader.Alliance.Id }).errCode);
        Assert.Equal(ErrCodeConditionFailed, Accept());
        newcomer.ReachAllianceStage();
        Assert.Equal(ErrCodeSuccess, Accept());

        ErrCode Accept() => newcomer.Ask(new PlayerHandleUnionInviteReq { unionID = leader.Alliance.Id, isAgree = true }).errCode;
    }

    [Fact]
    public void Neighbours_help_on_request_and_full_energy_buys_double_speed()
    {
        var player = TestPlayer.InAlliance();
        Assert.Equal(400, Energy(player));

        Assert.Equal(1, player.Ask(new UnionHelpApplyReq()).count);
        Assert.Equal(ErrCodeUnionHelpRepeated, player.Ask(new UnionHelpApplyReq()).errCode);
        player.Pass(Minute);
        Assert.InRange(player.Received.OfType<UnionHelpNoticeNtf>().Count(), 1, 3);
        for (int minute = 0; minute < 10; minute++) player.Pass(Minute);
        Assert.False(player.Ask(new UnionHelpCountReq()).helping);
        Assert.Equal(1000, Energy(player));

        Assert.Equal(ErrCodeSuccess, player.Ask(new CostSpeedUpPointReq()).errCode);
        var energy = player.Got<AssetNtf>().assets.Single();
        Assert.Equal((0, player.Player.NowMilliseconds + 200_000), (energy.val, energy.grow.lastGrowTs));
        Assert.Equal(ErrCodeAssetCountRecover, player.Ask(new CostSpeedUpPointReq()).errCode);
        player.Pass(200 + 2 * Minute);
        Assert.Equal(60, Energy(player));
    }

    [Fact]
    public void A_help_request_in_an_empty_alliance_doesnt_count_towards_the_daily_limit()
    {
        var player = TestPlayer.Founder();
        Assert.Equal(1, player.Ask(new UnionHelpApplyReq()).count);

        player.Pass(31 * Minute);

        Assert.Equal(0, player.Got<UnionHelpCountAck>().count);
    }

    [Fact]
    public void A_founder_is_told_when_the_first_neighbours_ask_for_help()
    {
        var player = TestPlayer.Founder();
        player.Pass(2 * Hour);
        Assert.Contains(player.Received.OfType<UnionHelpListAck>(), list => list.infos.Count > 0);
    }

    [Fact]
    public void Help_requests_and_posts_stay_with_their_authors_when_members_come_or_go()
    {
        var player = TestPlayer.InAlliance();
        player.Pass(30 * Minute);
        var book = player.Feature<AllianceBookFeature>();
        var before = Told();

        book.RemoveMember(player.Alliance, book.NeighboursIn(player.Alliance).First().Id);
        book.Seat(player.Alliance,
            player.Feature<NeighbourFeature>().All.First(lord => book.AllianceIdOf(lord.Id) != player.Alliance.Id).Id);
        Assert.Equal(before, Told());

        List<(long, long, string)> Told() =>
        [
            .. player.Ask(new UnionHelpListReq()).infos.Select(ask => (ask.timestamp, ask.playerID, "")),
            .. player.Ask(new GetUnionMessageReq { unionId = player.Alliance.Id }).umb
                .Select(post => (post.timestamp, post.playerId, post.message)),
        ];
    }

    [Fact]
    public void Helping_a_neighbour_pays_once()
    {
        var player = TestPlayer.InAlliance();
        player.Pass(30 * Minute);
        var open = player.Ask(new UnionHelpListReq()).infos.Select(ask => ask.ID).ToList();
        Assert.InRange(open.Count, 2, 4);

        Assert.Equal(open, player.Ask(new UnionHelpReq { IDs = open }).IDs);
        Assert.Empty(player.Ask(new UnionHelpReq { IDs = open }).IDs);

        Assert.Equal(5 * open.Count, player.Player.Assets["vm", Cfg.CfgConst.AllianceCoinId]);
    }

    /// <summary>The client keeps requests for help in its list until the server says that they are over.</summary>
    [Fact]
    public void An_expired_help_request_leaves_the_list()
    {
        var player = TestPlayer.InAlliance();
        player.Pass(30 * Minute);
        var listed = player.Ask(new UnionHelpListReq()).infos.Select(ask => ask.ID).ToList();

        var over = new HashSet<long>();
        for (int minute = 0; minute < 60; minute++)
        {
            player.Pass(Minute);
            over.UnionWith(player.Received.OfType<UnionHelpDelNtf>().SelectMany(notice => notice.ids));
        }

        Assert.Subset(over, listed.ToHashSet());

        Assert.Empty(player.Ask(new UnionHelpReq { IDs = listed }).IDs);
        Assert.Equal(listed, player.Received.OfType<UnionHelpDelNtf>().Last().ids);
    }

    [Fact]
    public void Requests_that_only_read_write_no_file()
    {
        var player = TestPlayer.InAlliance();
        player.Pass(Minute);
        string path = Path.Combine(player.World.Options.DataFolder, "alliances.json");
        File.SetLastWriteTimeUtc(path, DateTime.UnixEpoch);

        for (int poll = 0; poll < 5; poll++)
        {
            player.Ask(new GetUnionMessageReq { unionId = player.Alliance.Id });
            player.Ask(new UnionHelpListReq());
            player.Ask(new UnionReq { unionID = player.Alliance.Id });
        }

        Assert.Equal(DateTime.UnixEpoch, File.GetLastWriteTimeUtc(path));
    }

    [Fact]
    public void A_new_member_is_greeted_and_must_wait_between_two_posts()
    {
        var player = TestPlayer.InAlliance();
        long id = player.Alliance.Id;
        player.Pass(Minute);
        Assert.Contains(Read(), post => post.message.Contains(player.Player.Head.name) || post.message.Contains("new face"));

        Assert.Equal(ErrCodeSuccess, player.Ask(new UnionMessageBoardReq { unionId = id, message = "Hello" }).err);
        Assert.Equal(ErrCodeMessageBoardCD, player.Ask(new UnionMessageBoardReq { unionId = id, message = "Hello?" }).err);

        Assert.Equal((player.Id, "Hello"), (Read()[^1].playerId, Read()[^1].message));

        long speaker = Read()[0].playerId;
        player.Send(new PlayerChatBlockReq { targetId = speaker, action = ChatBlockAction.ChatBlockAdd });
        Assert.DoesNotContain(Read(), post => post.playerId == speaker);

        List<UnionMessageBoard> Read() => player.Ask(new GetUnionMessageReq { unionId = id }).umb;
    }

    static long Energy(TestPlayer player) => player.Player.Assets["recover", HelpFeature.EnergyRow];
}
