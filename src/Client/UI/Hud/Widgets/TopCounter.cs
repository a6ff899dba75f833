namespace UI;

/// <summary>The counter of gold or diamonds, to which rewards fly.</summary>
sealed class TopCounter
{
    /// <summary>Maximum amount that the counter counts up to.</summary>
    const long MaxRollingAmount = 9_999_999;

    readonly Animation icon;
    readonly SceneObject glow;
    readonly string breath;
    Tween? glowing;
    (long From, long To)? rolled;

    public TopCounter(SceneObject root, string breath, GameCurrencyEnum currency)
    {
        this.breath = breath;
        Amount = root.Get<Text>("Layout/Text");
        icon = root.Get<Animation>("Layout/Icon");
        glow = root.Child("Layout/Icon/UI_jinbi_shouji");
        root.Child("Add").OnClick(() => ItemStoreMgr.I.OpenGetAssetPop(currency));
    }

    public Text Amount { get; }

    /// <summary>Shows an amount. If the counter is still counting, it continues to the new amount.</summary>
    public void Show(long amount)
    {
        if (amount != rolled?.To) rolled = null;
        if (!UIHelper.RetargetCount(Amount, amount)) Amount.Value = UIStringUtils.ExchangeValue(amount);
    }

    /// <summary>Counts up once per gain, regardless of the number of flying coins.</summary>
    public void Roll(long from, long to)
    {
        if (to > MaxRollingAmount || rolled == (from, to)) return;

        rolled = (from, to);
        UIHelper.AddNum(Amount, from, to);
    }

    public void Sparkle()
    {
        // The glow's emitters burst whenever they are shown, so it is hidden in between.
        glow.Active = false;
        glow.Active = true;
        glowing?.Kill();
        glowing = Tween.Pause(.6f).OnEnd(() => glow.Alive?.Active = false);
    }

    public void SetPulsing(bool isOn)
    {
        if (isOn)
        {
            icon.Play(breath);
            return;
        }

        icon.Stop();
        icon.Transform.LocalScale = Vector3.One;
    }
}
