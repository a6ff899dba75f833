namespace Skeln;

/// <summary>The click that is being answered, and the run of clicks that it goes on with.</summary>
public static class RunningClick
{
    /// <summary>The newest of a run of clicks in one place that has begun by asking the server for something.</summary>
    static Arrival newestOfRun;

    /// <summary>Null while no click is running.</summary>
    public static SceneObject? Button { get; private set; }

    /// <summary>
    /// A player who claims one thing after the other doesn't mean the button that leads away, when its row has moved up under his pointer.
    /// The run ends when he has moved that, or has had time to read what lies there.
    /// </summary>
    public static bool IsClaiming => !newestOfRun.HearsAnswers;

    /// <summary>Does what the button is for.</summary>
    /// <returns>The answers that the server owes for it.</returns>
    internal static Type[] Run(SceneObject? button, Action use)
    {
        var outer = Button;
        Button = button;
        try
        {
            var answers = MessageMgr.AskedBy(use);
            if (answers is not []) Input.SpendClick();
            if (answers is not [] || IsClaiming) newestOfRun = Arrival.Now;
            return answers;
        }
        finally
        {
            Button = outer;
        }
    }
}
