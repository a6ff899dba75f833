using static GameEngine.ItemState;

namespace GameEngine;

public enum ItemState : byte { IS_Invalid, IS_Active, IS_Normal, IS_Using, IS_Lock }

// Four times in seconds, each with a countdown that stays between 0 and its time: cool-down, protection, life, and being disabled.
// Setting a countdown as initial leaves the state alone.
public partial class ItemAttribute
{
    float mUseCDTime, mProtectCDTime, mValidCDTime, mDisableCDTime, mUpdateTime;

    public virtual ItemState getState(bool isInit = false) => (ItemState)mState.get(isInit);

    /// <summary>The owner hears when a use begins and ends.</summary>
    public void setState(ItemState s, bool isInit = false)
    {
        mState.set((byte)s, isInit);
        if (!isInit && s is IS_Normal or IS_Using) mItem?.getOwner()?._notifyItemUse(mItem, s == IS_Using);
    }

    public float getUseTime(bool isInit = false) => mUseTime.get(isInit);
    public bool setUseTime(float t, bool isInit = false, object? data = null) => store(mUseTime, t);
    public float getUseCDTime() => mUseCDTime;

    public virtual void setUseCDTime(float t, bool isInit = false, bool isAuto = false)
    {
        mUseCDTime = within(t, mUseTime);
        if (!isInit) setState(mUseCDTime > 0 ? IS_Using : IS_Normal);
    }

    public float getProtectTime(bool isInit = false) => mProtectTime.get(isInit);
    public bool setProtectTime(float t, bool isInit = false, object? data = null) => store(mProtectTime, t);
    public float getProtectCDTime() => mProtectCDTime;
    public virtual void setProtectCDTime(float t, bool isInit = false, bool isAuto = false) => mProtectCDTime = within(t, mProtectTime);

    public float getValidTime(bool isInit = false) => mValidTime.get(isInit);
    public bool setValidTime(float t, bool isInit = false, object? data = null) => store(mValidTime, t);
    public float getValidCDtime() => mValidCDTime;

    public virtual void setValidCDTime(float t, bool isInit = false, bool isAuto = false)
    {
        mValidCDTime = within(t, mValidTime);
        if (!isInit) setState(mValidCDTime > 0 ? IS_Normal : IS_Invalid);
    }

    public float getDisableTime(bool isInit = false) => mDisableTime.get(isInit);
    public bool setDisableTime(float t, bool isInit = false) => store(mDisableTime, t);
    public float getDisableCDTime() => mDisableCDTime;

    public virtual void setDisableCDTime(float t, bool isInit = false, bool isAuto = false)
    {
        mDisableCDTime = within(t, mDisableTime);
        if (!isInit) setState(mDisableCDTime > 0 ? IS_Invalid : IS_Normal);
    }

    /// <summary>The cool-down runs in every frame, the others once a second; a lock stops them all.</summary>
    public override void update(float timeElapsed)
    {
        if (getState() == IS_Lock) return;
        if (runsOut(ref mUseCDTime, timeElapsed)) setUseCDTime(0);

        mUpdateTime += timeElapsed;
        if (mUpdateTime < 1) return;

        if (runsOut(ref mProtectCDTime, mUpdateTime)) setProtectCDTime(0);
        if (runsOut(ref mValidCDTime, mUpdateTime)) expire();
        if (runsOut(ref mDisableCDTime, mUpdateTime)) setDisableCDTime(0);
        mUpdateTime = 0;
    }

    void expire()
    {
        setValidCDTime(0);
        if (Engine.getSingletonPtr().isServer()) mItem?.setNeedUnload(true);
    }

    void restartCountdowns(DataItemLevel level)
    {
        setUseTime(level.getUseTime());
        setUseCDTime(0, isInit: true);
        setProtectTime(level.getProtectTime());
        setProtectCDTime(0, isInit: true);
        setValidTime(level.getValidTime());
        setValidCDTime(level.getValidTime(), isInit: true);
        setDisableTime(level.getDisableTime());
        setDisableCDTime(level.getDisableTime(), isInit: true);
    }

    static bool runsOut(ref float countdown, float seconds) => countdown > 0 && (countdown -= seconds) <= 0;

    static float within(float t, Property<float> time) => Math.Min(Math.Max(t, 0), time.get());
}
