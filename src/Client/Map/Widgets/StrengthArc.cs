namespace UI;

/// <summary>Arc around a fighter's portrait that shows the remaining strength. At a hit, it flashes while the lost part shrinks.</summary>
sealed class StrengthArc
{
    /// <summary>How much of a ring the full arc covers.</summary>
    const float hpFillAmountLimit = .57f;

    const float FlashScale = .1f;
    const float FlashSeconds = .3f, TrailSeconds = .5f;

    readonly Image strength, trail, flash;
    readonly float shareAtStart;

    /// <summary>Seconds since the last hit.</summary>
    float secondsSinceHit = TrailSeconds;

    /// <summary>How much of the ring was covered before the last hit.</summary>
    float trailStart;

    /// <param name="plate">Contains an arc for the player's own troops and one for all others, including allies.</param>
    /// <param name="shareAtStart">How much of the arc is filled at the start of the fight.</param>
    public StrengthArc(SceneObject plate, bool isOwn, float shareAtStart)
    {
        this.shareAtStart = shareAtStart;
        strength = Choose("");
        trail = Choose("_bg");
        flash = Choose("_fg");

        strength.Fill = hpFillAmountLimit * shareAtStart;
        trail.Fill = strength.Fill;
        flash.Fill = 0;

        Image Choose(string part)
        {
            Image green = plate.Get<Image>($"sp_xuetiao_green{part}"), red = plate.Get<Image>($"sp_xuetiao_red{part}");
            green.SceneObject.Active = isOwn;
            red.SceneObject.Active = !isOwn;
            return isOwn ? green : red;
        }
    }

    /// <param name="left">Remaining strength, as a fraction of that at the start of the fight.</param>
    public void Hit(float left)
    {
        trailStart = trail.Fill;
        flash.Fill = trailStart;
        strength.Fill = hpFillAmountLimit * shareAtStart * Math.Max(0, left);
        secondsSinceHit = 0;
    }

    public void Update(float deltaTime)
    {
        if (secondsSinceHit >= TrailSeconds) return;

        secondsSinceHit += deltaTime;
        trail.Fill = float.Lerp(trailStart, strength.Fill, Math.Min(1, secondsSinceHit / TrailSeconds));
        float share = Math.Min(1, secondsSinceHit / FlashSeconds);
        flash.Color = Color.White with { A = 1 - share };
        flash.Transform.LocalScale = new(1 + FlashScale * share);
    }
}
