namespace UI;

// Makes the rewards of a task fly to their counter or out of a chest.
public static partial class TaskUtils
{
    const float FlightSeconds = .5f;

    /// <summary>How long each of the ten flying copies first moves aside. Varies, so that they don't all arrive at once.</summary>
    static readonly float[] scatterSeconds = [0, .1f, .2f, .4f, .4f, .5f, .5f, .5f, .6f, .6f];

    public static void ShowChestReward(List<TypIDVal>? rewards, int boxType, Action? callBack = null) =>
        UIHelper.ShowReward(rewards, boxType, callBack);

    /// <inheritdoc cref="Fly"/>
    public static void FlyObj(SceneObject? flyCoinObj, Transform flyRoot, Transform startPos, Transform? endPos, Action? callBack = null) =>
        Fly(flyCoinObj, flyRoot, startPos, endPos, callBack);

    /// <summary>Sends ten copies to the target, whose clip plays whenever one arrives. The callback runs after the last.</summary>
    public static void Fly(SceneObject? flyObj, Transform parentTrans, Transform origin, Transform? end, Action? callBack = null)
    {
        if (flyObj == null) return;

        var start = UIHelper.CenterOf(origin);
        var target = end == null ? default : UIHelper.CenterOf(end);
        int underWay = scatterSeconds.Length;
        foreach (float hop in scatterSeconds) UIHelper.FlyCopy(flyObj, parentTrans, start, target, hop, FlightSeconds, OnArrived);

        void OnArrived()
        {
            end.Alive?.SceneObject.Find<Animation>()?.Play();
            underWay--;
            if (underWay == 0) callBack?.Invoke();
        }
    }
}
