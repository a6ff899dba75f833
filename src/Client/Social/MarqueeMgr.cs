namespace Logic;

/// <summary>Queues broadcasts from the server for the banner.</summary>
public sealed class MarqueeMgr : SessionIns<MarqueeMgr>
{
    const string ConsoleSample = "This is how a notice from the server looks.";

    static readonly string[] testSamples =
    [
        " riders were seen at the ford.", " ships have come home.", " towers stand along the wall.",
        " bells ring in the new era.", " wolves roam the northern wood.", " carts of grain are on their way.",
    ];

    Queue<string>? msgQueue;

    public void Init()
    {
        msgQueue = [];
        MessageMgr.RegisterMsg<BroadcastMapsNtf>(this, notice => Add(notice.content.Values.Select(content => content.body)));
        MessageMgr.RegisterMsg<MarqueeNtf>(this, notice => Add([LocalizationMgr.Format(notice.id, [.. notice.args])]));
    }

    /// <summary>Opens the banner if there is a text to show.</summary>
    /// <param name="usGM">For the console: replaces the queue with a sample text.</param>
    public void ShowMarquee(bool usGM)
    {
        if (GetMsgQueue(usGM).Count > 0 && !WndMgr.IsUIShow<UIMarquee>()) WndMgr.Show<UIMarquee>();
    }

    /// <summary>Returns the queued texts. For the console, or if there is no queue, creates one with a sample text.</summary>
    public Queue<string> GetMsgQueue(bool useGM)
    {
        if (useGM || msgQueue == null) msgQueue = new([ConsoleSample]);
        return msgQueue;
    }

    public void Test() => Add([Random.Shared.Next(100) + testSamples[Random.Shared.Next(testSamples.Length)]]);

    public void ClearQueue() => msgQueue = null;

    void Add(IEnumerable<string> lines)
    {
        msgQueue ??= [];
        foreach (string line in lines) msgQueue.Enqueue(line);
        ShowMarquee(usGM: false);
    }
}
