namespace cspb;

/// <summary>Additional properties of chat rooms, board posts and battle reports.</summary>
public static class SocialExtensions
{
    extension(ChatRoom room)
    {
        /// <summary>Unix time in seconds, by which the list of private chats is sorted.</summary>
        public long CreateTimeOrLastMsgTime
        {
            get
            {
                var unread = LChatMessageMgr.I.ChatRoomUnReadMsgDic.GetValueOrDefault(room.roomName);
                if (unread is not { lastRecieveMsgTime: > 0 }) return room.CreateTime;

                long lastMessage = (unread.lastRecieveMsgTime - ChatRoom.UTC_1970_TICK) / TimeSpan.TicksPerSecond;
                return Math.Max(room.CreateTime, lastMessage);
            }
        }

        /// <summary>Returns the other player in a private room; in a group, the first one. Null if there are no others.</summary>
        public PlayerSummary? GetTarget() => room.members.Find(member => member.playerId != LPlayer.I.PlayerID);
    }

    extension(UnionMessageBoard post)
    {
        /// <summary>The author. Since posts don't include the alliance, that of the reader is used.</summary>
        public UnifyPlayerInfo PlayerInfo => post.Author ??= Author(post, LAllianceMgr.I.GetUnionInfo());
    }

    extension(MCBBBuffInfo side)
    {
        /// <summary>Returns the total of the buffs for each row of the comparison table. Only calculated once.</summary>
        public Dictionary<int, float> GetBuffDic() => side.BuffSums ??= TableSet.Current.All<CBuffContrast>()
            .ToDictionary(row => row.Id, row => row.BuffId.Sum(id => ValueOf(side, id)));
    }

    static float ValueOf(MCBBBuffInfo side, int buffId)
    {
        var buff = side.buffs.Find(each => each.ID == buffId);
        return PlayerBuffHelper.GetRealPropValue(buffId, buff?.Value ?? 0);
    }

    static UnifyPlayerInfo Author(UnionMessageBoard post, AllianceInfo? alliance) => new()
    {
        ID = post.playerId,
        head = post.head,
        unionID = alliance?.Id ?? LPlayer.I.UnionID,
        unionNickName = alliance?.NickName ?? "",
        unionName = alliance?.Name ?? "",
    };
}
