namespace Logic;

/// <summary>Queues the server's broadcasts for the banner, which shows each once, in the order they came.</summary>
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

    /// <summary>Opens the banner if a line is waiting.</summary>
    /// <param name="usGM">Lets a sample line replace all that are waiting, for the console.</param>
    public void ShowMarquee(bool usGM)
    {
        if (GetMsgQueue(usGM).Count > 0 && !WndMgr.IsUIShow<UIMarquee>()) WndMgr.Show<UIMarquee>();
    }

    /// <summary>The lines that are waiting. For the console, or while there is no queue, a new one with a sample line.</summary>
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
