namespace UI;

// Entries of the list: the messages, and the timestamps between them.
public sealed partial class UIChatMessageChannel
{
    /// <summary>Collects received and just-sent messages, sorted by time, without those of blocked players.</summary>
    void RebuildShowData()
    {
        chatShowData.Clear();
        HashSet<long> blocked = [.. LFriend.I.MyBlackList.Select(entry => entry.summary?.playerId ?? 0)];
        var received = LChatMessageMgr.I.GetChannelRecord(channelID);
        var pending = LChatMessageMgr.I.GetUnAckedMessages(channelID).Select(line => line.message);
        WrapedMessage? previous = null;
        foreach (var message in pending.Concat(received).OrderBy(TimeOf))
        {
            if (!blocked.Contains(message.SenderID)) Add(message, previous);
            previous = message; // Includes blocked messages: the timestamps mark gaps in which nobody wrote.
        }
    }

    void Add(WrapedMessage message, WrapedMessage? previous)
    {
        if (previous != null && chatShowData is not [] && Formula.IfAddSendTime(TimeOf(message), TimeOf(previous)))
        {
            string time = Formula.CalculateSendTime(TimeOf(message), out bool isOfToday);
            chatShowData.Add(new(null, time, isOfToday));
        }

        chatShowData.Add(new(message));
    }

    static long TimeOf(WrapedMessage message) => message.rawMessage.timeStamp;

    protected override SkelnLoopListViewItem CreateRow(int index)
    {
        var entry = chatShowData[index - 1];
        return entry.Message is { } message ? CreateLine(message) : CreateTimeMark(entry);
    }

    SkelnLoopListViewItem CreateTimeMark(ChatShowData entry)
    {
        var mark = List.NewListViewItem("cont_time")!;
        mark.SceneObject.Get<Text>("cont/lab_time").Value = entry.Time;
        mark.SceneObject.Child("cont/Line").Active = !entry.IsToday;
        return mark;
    }

    SkelnLoopListViewItem CreateLine(WrapedMessage message)
    {
        string side = message.isSelfSend ? "cont_right_head" : "cont_left_head";
        var item = List.NewListViewItem(message.IsUnionSystemMsg ? "union_system_msg" : side)!;
        var line = (ChatLineView)(item.UserObjectData ??= new ChatLineView(item.SceneObject, menu));
        line.Show(message, List.ViewPortWidth, sizeChanged: () => OnItemSizeChanged(item.ItemIndex));
        return item;
    }

    /// <summary>A message, or a timestamp between two messages that are some minutes apart.</summary>
    sealed record ChatShowData(WrapedMessage? Message, string Time = "", bool IsToday = false);
}
