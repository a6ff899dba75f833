namespace UI;

/// <summary>
/// One or more spins of the lucky wheel, from the click to the last reward. The wheel starts turning before the server has answered.
/// </summary>
public sealed class WheelRun(SceneObject root) : UIWidgetBase(root)
{
    const float BlinkSeconds = .15f, PauseSeconds = .2f;

    /// <summary>
    /// Speeds at which the fields start to blur and are fully blurred, in degrees per second. Without the blur, the fields would flash so
    /// fast that they could trigger epileptic seizures: at half a turn per second, each spot already flashes three times a second.
    /// </summary>
    const float SharpSpeed = 90, BlurredSpeed = 180;

    /// <summary>Maximum blur. The fields still show faintly, so the wheel visibly turns, but they are too pale to flash.</summary>
    const float MaxBlur = .85f;

    [PopupField("Turntable_cont/Turntable")] Transform wheel;
    [PopupField("Turntable_cont/Turntable/Turning")] Image blur;
    [PopupField("Turntable_cont/Turntable/fx_once")] SceneObject glow;
    [PopupField("TurntablePointerNode")] Animation pointer;
    [PopupField("TurntablePointerNode/Arrow")] Transform arrow;
    [PopupField("TurntablePointerNode/Shadow_arrow")] Image hitMark;

    /// <summary>Target fields of the remaining spins.</summary>
    readonly Queue<int> fields = [];

    WheelSpin spin = null!;
    Tween? blinking;
    List<TypIDVal> prizes = [];

    /// <summary>Whether the server hasn't yet said where the wheel stops.</summary>
    bool isAnswerPending;

    /// <summary>Raised when the player has seen the last reward or has left the page, or if there is no reward.</summary>
    public event Action? Ended;

    /// <summary>Whether a run is in progress.</summary>
    public bool IsRunning { get; private set; }

    /// <summary>Called when the spins are requested from the server.</summary>
    /// <param name="isSeen">False if the player skips the animation and only wants to see the rewards.</param>
    public void Begin(bool isSeen)
    {
        IsRunning = true;
        isAnswerPending = true;
        if (isSeen) StartSpin();
    }

    /// <summary>Stops the wheel at each field that the server has chosen, then shows the rewards. A refusal ends the run.</summary>
    /// <inheritdoc cref="Begin"/>
    public void Take(ActvLuckyWheelLotteryAck answer, bool isSeen)
    {
        isAnswerPending = false;
        if (answer.errCode != ErrCodeSuccess)
        {
            if (IsRunning) GiveUp();
            return;
        }

        // The run may have ended because the player has left the page.
        prizes = answer.rewards;
        if (!isSeen || !IsRunning)
        {
            spin.JumpTo(answer.grid[^1].cfgID);
            ShowWonPrizes();
            return;
        }

        foreach (var grid in answer.grid) fields.Enqueue(grid.cfgID);
        GoOn();
    }

    /// <summary>Ends the run if its answer is lost.</summary>
    public void EndWithoutAnswer()
    {
        if (IsRunning && isAnswerPending && !MessageMgr.IsAnswerPending(typeof(ActvLuckyWheelLotteryAck))) GiveUp();
    }

    /// <summary>
    /// Ends the run when the player leaves the page. If the results are known, the wheel jumps to the last one without showing the rewards.
    /// </summary>
    public void Leave()
    {
        blinking?.Kill();
        spin.Stop();
        if (fields.Count > 0) spin.JumpTo(fields.Last());
        if (IsRunning) End();
    }

    public void ShowIdle()
    {
        hitMark.SceneObject.Active = false;
        glow.Active = false;
        StopPointer();
    }

    public void Glow() => glow.Active = true;

    public override void OnUpdate(float deltaTime)
    {
        spin.Update(deltaTime);
        blur.Color = blur.Color with { A = MaxBlur * Math.Clamp((spin.Speed - SharpSpeed) / (BlurredSpeed - SharpSpeed), 0, 1) };
    }

    protected override void OnInit() => spin = new(wheel);

    void StartSpin()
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
            ShowWonPrizes();
            return;
        }

        if (!spin.IsSpinning) StartSpin();
        spin.StopAt(fields.Peek(), OnArrived);
    }

    /// <summary>Makes the winning field blink twice, then continues the run.</summary>
    void OnArrived()
    {
        fields.Dequeue();
        StopPointer();
        Glow();
        hitMark.SceneObject.Active = true;
        hitMark.Color = hitMark.Color with { A = 0 };
        blinking = Tween.Chain(Blink(1), Blink(0), Blink(1), Blink(0), Tween.Pause(PauseSeconds)).OnEnd(() =>
        {
            if (IsRunning) GoOn();
        });

        Tween Blink(float alpha) => Tween.Fade(hitMark, alpha, BlinkSeconds);
    }

    void StopPointer()
    {
        pointer.Stop();
        arrow.LocalEuler = Vector3.Zero;
    }

    void ShowWonPrizes()
    {
        var won = prizes;
        prizes = [];
        if (won is [])
            End();
        else
            PopupManager.I.ShowPanel<UIGetRewardList>(new UIGetRewardListData { isMergeReward = false, rewards = won, callBack = End });
    }

    /// <summary>Lets the wheel come to a stop without a reward.</summary>
    void GiveUp()
    {
        spin.Cancel();
        End();
    }

    void End()
    {
        IsRunning = false;
        isAnswerPending = false;
        prizes = [];
        fields.Clear();
        Ended?.Invoke();
    }
}
