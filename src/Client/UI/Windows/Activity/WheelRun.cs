namespace UI;

/// <summary>
/// One or several spins of the lucky wheel, from the click to the last prize. The wheel turns before the server has answered.
/// </summary>
public sealed class WheelRun(SceneObject root) : UIWidgetBase(root)
{
    const float BlinkSeconds = .15f, RestSeconds = .2f;

    /// <summary>
    /// In degrees a second. From the first to the second the wheel's fields run together: at half a turn a second each place has flashed
    /// three times, and more can bring on a fit in people with epilepsy.
    /// </summary>
    const float SharpSpeed = 90, BlurredSpeed = 180;

    /// <summary>What is left of the fields shows that they turn, but is too pale to flash.</summary>
    const float MostBlur = .85f;

    [PopupField("Turntable_cont/Turntable")] Transform wheel;
    [PopupField("Turntable_cont/Turntable/Turning")] Image blur;
    [PopupField("Turntable_cont/Turntable/fx_once")] SceneObject glow;
    [PopupField("TurntablePointerNode")] Animation pointer;
    [PopupField("TurntablePointerNode/Arrow")] Transform arrow;
    [PopupField("TurntablePointerNode/Shadow_arrow")] Image hitMark;

    /// <summary>Where the spins end that are still to come.</summary>
    readonly Queue<int> fields = [];

    WheelSpin spin = null!;
    Tween? blinking;
    List<TypIDVal> prizes = [];

    /// <summary>Whether the server has yet to say where the wheel stops.</summary>
    bool isAnswerDue;

    /// <summary>The player has seen the last prize, or there is none.</summary>
    public event Action? Ended;

    /// <summary>Until it is over nothing else can be pressed.</summary>
    public bool IsOn { get; private set; }

    /// <summary>Called when the server is asked for the spins.</summary>
    /// <param name="isSeen">The player wants to see the wheel turn, not only what it brings.</param>
    public void Begin(bool isSeen)
    {
        IsOn = true;
        isAnswerDue = true;
        if (isSeen) SetOff();
    }

    /// <summary>Lets the wheel stop where the server says, and then shows what that brings.</summary>
    /// <inheritdoc cref="Begin"/>
    public void Take(ActvLuckyWheelLotteryAck answer, bool isSeen)
    {
        isAnswerDue = false;
        if (answer.errCode != ErrCodeSuccess)
        {
            if (IsOn) GiveUp();
            return;
        }

        // Nobody may be watching any more.
        prizes = answer.rewards;
        if (!isSeen || !IsOn)
        {
            spin.JumpTo(answer.grid[^1].cfgID);
            ShowWon();
            return;
        }

        foreach (var grid in answer.grid) fields.Enqueue(grid.cfgID);
        GoOn();
    }

    /// <summary>Ends the run if its answer is lost.</summary>
    public void EndWithoutAnswer()
    {
        if (IsOn && isAnswerDue && !MessageMgr.Owes(typeof(ActvLuckyWheelLotteryAck))) GiveUp();
    }

    /// <summary>Turns the wheel to where the last spin would have ended. Whoever turns away needn't see what it has brought.</summary>
    public void Leave()
    {
        blinking?.Kill();
        spin.Halt();
        if (fields.Count > 0) spin.JumpTo(fields.Last());
        if (IsOn) End();
    }

    public void ShowResting()
    {
        hitMark.SceneObject.Active = false;
        glow.Active = false;
        StopPointer();
    }

    public void Glow() => glow.Active = true;

    public override void OnUpdate(float deltaTime)
    {
        spin.Update(deltaTime);
        blur.Color = blur.Color with { A = MostBlur * Math.Clamp((spin.Speed - SharpSpeed) / (BlurredSpeed - SharpSpeed), 0, 1) };
    }

    protected override void OnInit() => spin = new(wheel);

    void SetOff()
    {
        hitMark.SceneObject.Active = false;
        glow.Active = false;
        GameAudio.PlayAudioInQ5R8(AudioID.UISpinWheel);
        pointer.Play("wobble");
        spin.Start();
    }

    void GoOn()
    {
        if (fields.Count == 0)
        {
            ShowWon();
            return;
        }

        if (!spin.IsTurning) SetOff();
        spin.StopAt(fields.Peek(), Arrive);
    }

    /// <summary>Makes the field that was hit blink twice, and then goes on with the next spin.</summary>
    void Arrive()
    {
        fields.Dequeue();
        StopPointer();
        Glow();
        hitMark.SceneObject.Active = true;
        hitMark.Color = hitMark.Color with { A = 0 };
        blinking = Tween.Chain(Blink(1), Blink(0), Blink(1), Blink(0), Tween.Pause(RestSeconds)).OnEnd(() =>
        {
            if (IsOn) GoOn();
        });

        Tween Blink(float alpha) => Tween.Fade(hitMark, alpha, BlinkSeconds);
    }

    void StopPointer()
    {
        pointer.Stop();
        arrow.LocalEuler = Vector3.Zero;
    }

    void ShowWon()
    {
        var won = prizes;
        prizes = [];
        if (won is [])
            End();
        else
            PopupManager.I.ShowPanel<UIGetRewardList>(new UIGetRewardListData { isMergeReward = false, rewards = won, callBack = End });
    }

    /// <summary>Lets the wheel run down, since there was nothing to win.</summary>
    void GiveUp()
    {
        spin.Cancel();
        End();
    }

    void End()
    {
        IsOn = false;
        isAnswerDue = false;
        prizes = [];
        fields.Clear();
        Ended?.Invoke();
    }
}
