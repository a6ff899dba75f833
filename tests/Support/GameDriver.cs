using System.Runtime.CompilerServices;
using Xunit;

namespace Testing;

/// <summary>Does what a player does, with real input at a node's place, and reads what a player sees. For the engine thread only.</summary>
public class GameDriver
{
    /// <summary>Seconds of game time that an action waits for a window to open and unlock.</summary>
    const float Patience = 3;

    /// <summary>FINGER=1: whatever takes a click, a hold or a drag does so from a touch screen, too.</summary>
    static readonly bool isOnTouchScreen = Environment.GetEnvironmentVariable("FINGER") == "1";

    Vector2 finger;

    /// <summary>Of the way of a finger, and of its rest at the end.</summary>
    static int DragFrames => (int)MathF.Round(8 / 30f / Stage.FrameTime);

    public void Frames(int count = 1)
    {
        for (int i = 0; i < count; i++) Step();
    }

    public void Seconds(float seconds) => Frames((int)MathF.Ceiling(seconds / Stage.FrameTime - .001f));

    /// <summary>Steps frames, and gives other threads time, until the condition holds. Fails after that many seconds of waiting.</summary>
    public void Until(
        Func<bool> condition, float seconds = Stage.RealPatience, [CallerArgumentExpression(nameof(condition))] string what = "")
    {
        long end = Environment.TickCount64 + (long)(seconds * 1000);
        while (!condition())
        {
            if (Environment.TickCount64 > end) Assert.Fail($"Waited in vain for {what}");
            Step();
            Thread.Sleep(1);
        }
    }

    /// <summary>The top-most shown node that fits; fails when there is none.</summary>
    public SceneObject Node(NodePath path) => path.Shown().FirstOrDefault() ?? throw Failure(path.WhyNotShown());

    /// <summary>All shown nodes that fit, those of the top-most canvas first, from top left to bottom right: the rows of a list.</summary>
    public SceneObject[] All(NodePath path) => path.Shown();

    /// <summary>Active, not faded out and within the screen and its masks; it may be covered. False also when it doesn't exist.</summary>
    public bool IsShown(NodePath path) => path.Shown().Length > 0;

    /// <summary>The value of an input field, or the first shown text at or below the node, without its tags.</summary>
    public string Text(NodePath path)
    {
        var node = Node(path);
        if (node.Find<InputField>() is { } field) return field.Value;

        var text = node.AllBelow<Text>().FirstOrDefault(text => text.Enabled && Sight.Of(text.SceneObject).Hidden == null)
            ?? throw Failure($"{node.Path} shows no text.");
        return string.Concat(Markup.Read(text.Value, text.Tags).Select(letter => letter.Char));
    }

    /// <summary>The middle of what shows of the node, in pixels of the screen.</summary>
    public Vector2 PlaceOf(NodePath path) => Sight.Of(Node(path)).Area.Center;

    /// <summary>Where a touch would reach the node now; null while it is hidden, covered or locked.</summary>
    public Vector2? TouchPoint(NodePath path) =>
        path.Shown().Select(node => Sight.Of(node).FindTouchPoint()).FirstOrDefault(point => point != null);

    /// <summary>All of the interface that would take a click or a drag now.</summary>
    public SceneObject[] Controls() =>
    [
        .. World.Roots.SelectMany(root => root.AllBelow<Component>())
            .Where(component => component is { IsRunning: true } and (IClickHandler or IDragHandler or IPressHandler))
            .Select(component => component.SceneObject)
            .Distinct()
            .Where(node => TouchPoint(node) != null),
    ];

    /// <param name="within">Fails when the node can't be touched after that many seconds.</param>
    public void Click(NodePath path, float within = Patience) => Tap(Reach(path, within));

    /// <summary>A click on whatever is at that point of the screen.</summary>
    public void Tap(Vector2 point)
    {
        Press(point);
        Release();
    }

    public void Hold(NodePath path, float seconds)
    {
        Press(path);
        Seconds(seconds);
        Release();
    }

    /// <summary>The finger stays down until <see cref="Release"/>.</summary>
    public void Press(NodePath path) => Press(Reach(path));

    /// <inheritdoc cref="Press(NodePath)"/>
    public void Press(Vector2 point) => Touch(point, TouchPhase.Began);

    /// <summary>Moves the finger that is down, evenly over some frames.</summary>
    public void MoveTo(Vector2 point, int? frames = null)
    {
        var from = finger;
        int steps = frames ?? DragFrames;
        for (int i = 1; i <= steps; i++) Touch(Vector2.Lerp(from, point, (float)i / steps), TouchPhase.Moved);
    }

    /// <summary>Lifts the finger, and lets one more frame pass for what a click puts off.</summary>
    public void Release()
    {
        Touch(finger, TouchPhase.Ended);
        Step();
    }

    /// <summary>In the middle of the upper rim, which dialogs leave free.</summary>
    public void TapAbove() => Tap(Screen.Size * new Vector2(.5f, .94f));

    /// <summary>By that many pixels of the design size, right and up. The finger rests before it lifts, unless it flings.</summary>
    public void Drag(NodePath path, Vector2 by, bool fling = false)
    {
        var from = Reach(path);
        Drag(from, from + by * Screen.Height / Screen.DesignHeight, fling);
    }

    public void Drag(NodePath from, NodePath to) => Drag(Reach(from), PlaceOf(to));

    /// <summary>Between two points of the screen.</summary>
    public void Drag(Vector2 from, Vector2 to, bool fling = false)
    {
        Press(from);
        MoveTo(to);
        if (!fling) Frames(DragFrames);
        Release();
    }

    /// <summary>Up is positive. Returns when a list has come to rest.</summary>
    public void Wheel(NodePath path, float notches) => Wheel(Reach(path), notches);

    /// <inheritdoc cref="Wheel(NodePath, float)"/>
    public void Wheel(Vector2 point, float notches)
    {
        Host.Wheel(point, notches);
        Seconds(.6f);
    }

    /// <summary>Clicks into an input field and types over what it holds.</summary>
    public void Type(NodePath path, string text)
    {
        Click(path);
        if (UIInput.Selected.Alive?.Find<InputField>() == null)
            throw Failure($"{path} did not take the keyboard.");

        Input.AddKey(new(Key.SelectAll));
        Type("\b" + text);
    }

    /// <summary>Into the field that has the keyboard. '\b' is the backspace key, '\n' the enter key, '\t' the tab key.</summary>
    public void Type(string text)
    {
        Host.Type(text);
        Frames(2);
    }

    /// <summary>What the mouse looks like.</summary>
    public static Hand Hand => MousePointer.Shown;

    /// <summary>Moves the mouse there, with no button down, and lets what it points at answer.</summary>
    public void Point(NodePath path) => Point(Reach(path));

    /// <inheritdoc cref="Point(NodePath)"/>
    public void Point(Vector2 point)
    {
        Host.Touch(0, finger = point, TouchPhase.Moved);
        Seconds(.3f);
    }

    /// <summary>Keys that write nothing, by name and one after the other: "Down PageDown Home". Each is down for that long.</summary>
    public void Keys(string names, float? seconds = null)
    {
        foreach (var key in names.Split(' ').Select(Enum.Parse<Key>))
        {
            Input.AddKey(new(key));
            Seconds(seconds ?? Stage.FrameTime);
            Input.ReleaseKey(key);
        }

        Seconds(.6f);
    }

    /// <summary>The Escape key.</summary>
    public void Back()
    {
        Host.Back();
        Frames(2);
    }

    /// <summary>As when the player drags the window's edge. The next test begins in the usual size.</summary>
    public void Resize(int width, int height)
    {
        Screen.Resize(width, height);
        Frames(2);
    }

    /// <summary>The player still holds the window's edge: the shape is new, the pixels are those of before.</summary>
    public void Reshape(int width, int height)
    {
        Screen.Reshape(new(width, height));
        Frames(2);
    }

    /// <summary>Saves the screen as artifacts/pictures/NAME.png and gives that path. Needs a window.</summary>
    public string Picture(string name)
    {
        string file = Path.Combine(Repo.Artifacts, "pictures", name + ".png");
        Host.SavePicture(file);
        return file;
    }

    /// <summary>One frame. A driver of the whole program also lets its server and its sockets run here.</summary>
    protected virtual void Step() => Host.Step(Stage.FrameTime);

    /// <summary>What a touch at that point of the screen would meet.</summary>
    public static string? HitAt(Vector2 point) => UIInput.TopHit(point)?.Path;

    static Exception Failure(string message) => Xunit.Sdk.FailException.ForFailure(message);

    void Touch(Vector2 point, TouchPhase phase)
    {
        finger = point;
        if (isOnTouchScreen)
            Fingers.Take(0, point, phase);
        else
            Host.Touch(0, point, phase);
        Step();
    }

    /// <summary>
    /// A point at which a touch reaches the node, as soon as there is one that has stopped moving and the touch is no double click's
    /// second.
    /// </summary>
    Vector2 Reach(NodePath path, float within = Patience)
    {
        Vector2? last = null;
        float seen = 0;
        for (float waited = 0; ; waited += Stage.FrameTime)
        {
            var point = TouchPoint(path);
            if (point != null)
            {
                // While a finger taps, nothing is heard of the server. What that has sent arrives after one frame and is heard in the next.
                bool hasHeard = seen > Stage.FrameTime;
                bool isReady = hasHeard && Vector2.Distance(point.Value, last ?? Vector2.NaN) < 1 && !DoubleClick.IsLost(point.Value);
                if (isReady || seen > Patience) return point.Value;
                seen += Stage.FrameTime;
            }
            else if (waited > within)
            {
                throw Failure(path.Shown() is [var top, ..] ? Sight.Of(top).WhyNotTouched() : path.WhyNotShown());
            }

            last = point;
            Step();
            if (point == null) Thread.Sleep(2);
        }
    }
}
