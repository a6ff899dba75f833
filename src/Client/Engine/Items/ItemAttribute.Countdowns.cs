using static GameEngine.ItemState;

namespace GameEngine;

public enum ItemState : byte { IS_Invalid, IS_Active, IS_Normal, IS_Using, IS_Lock }

// Four durations in seconds, each with a countdown: for the cool-down, the protection, the item's validity, and the time that it is
// disabled. Setting a countdown with isInit leaves the item's state unchanged.
public partial class ItemAttribute
{
    float useCDTime, protectCDTime, validCDTime, disableCDTime;

    /// <summary>Seconds since the last update of the countdowns that are only updated once a second.</summary>
    float updateTime;

    public virtual ItemState getState(bool isInit = false) => (ItemState)state.get(isInit);

    /// <summary>Also notifies the owner when a use begins or ends.</summary>
    public void setState(ItemState s, bool isInit = false)
    {
        state.set((byte)s, isInit);
        if (!isInit && s is IS_Normal or IS_Using) item?.getOwner()?._notifyItemUse(item, s == IS_Using);
    }

    public float getUseTime(bool isInit = false) => useTime.get(isInit);
    public bool setUseTime(float t, bool isInit = false, object? data = null) => store(useTime, t);
    public float getUseCDTime() => useCDTime;

    public virtual void setUseCDTime(float t, bool isInit = false, bool isAuto = false)
    {
        useCDTime = within(t, useTime);
        if (!isInit) setState(useCDTime > 0 ? IS_Using : IS_Normal);
    }

    public float getProtectTime(bool isInit = false) => protectTime.get(isInit);
    public bool setProtectTime(float t, bool isInit = false, object? data = null) => store(protectTime, t);
    public float getProtectCDTime() => protectCDTime;
    public virtual void setProtectCDTime(float t, bool isInit = false, bool isAuto = false) => protectCDTime = within(t, protectTime);

    public float getValidTime(bool isInit = false) => validTime.get(isInit);
    public bool setValidTime(float t, bool isInit = false, object? data = null) => store(validTime, t);
    public float getValidCDtime() => validCDTime;

    public virtual void setValidCDTime(float t, bool isInit = false, bool isAuto = false)
    {
        validCDTime = within(t, validTime);
        if (!isInit) setState(validCDTime > 0 ? IS_Normal : IS_Invalid);
    }

    public float getDisableTime(bool isInit = false) => disableTime.get(isInit);
    public bool setDisableTime(float t, bool isInit = false) => store(disableTime, t);
    public float getDisableCDTime() => disableCDTime;

    public virtual void setDisableCDTime(float t, bool isInit = false, bool isAuto = false)
    {
        disableCDTime = within(t, disableTime);
        if (!isInit) setState(disableCDTime > 0 ? IS_Invalid : IS_Normal);
    }

    /// <summary>
    /// Updates the cool-down every frame, and the other countdowns once a second. They all pause in the state <c>IS_Lock</c>.
    /// </summary>
    public override void update(float timeElapsed)
    {
        if (getState() == IS_Lock) return;
        if (runsOut(ref useCDTime, timeElapsed)) setUseCDTime(0);

        updateTime += timeElapsed;
        if (updateTime < 1) return;

        if (runsOut(ref protectCDTime, updateTime)) setProtectCDTime(0);
        if (runsOut(ref validCDTime, updateTime)) expire();
        if (runsOut(ref disableCDTime, updateTime)) setDisableCDTime(0);
        updateTime = 0;
    }

    void expire()
    {
        setValidCDTime(0);
        if (Engine.getSingletonPtr().isServer()) item?.setNeedUnload(true);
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

    /// <summary>Advances the countdown. Returns true if it has just reached 0.</summary>
    static bool runsOut(ref float countdown, float seconds)
    {
        if (countdown <= 0) return false;

        countdown -= seconds;
        return countdown <= 0;
    }

    static float within(float t, Property<float> time) => Math.Min(Math.Max(t, 0), time.get());
}
