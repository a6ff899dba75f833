namespace Platform;

// Tweens one after the other.
public partial class Tween
{
    /// <summary>
    /// One after the other. The steps keep their own ease, delay and OnEnd; the chain ends quietly with any of their targets.
    /// </summary>
    public static Tween Chain(params ReadOnlySpan<Tween> steps)
    {
        var all = steps.ToArray();
        return new TweenChain(all, all.Sum(step => step.Length));
    }

    sealed class TweenChain : Tween
    {
        readonly Tween[] steps;

        public TweenChain(Tween[] steps, float length)
            : base(null, length, () => share => ShowSteps(steps, share >= 1 ? float.MaxValue : share * length))
        {
            this.steps = steps;
            ease = Platform.Ease.Linear;
            foreach (var step in steps) step.chained = true;
        }

        public override void Kill()
        {
            base.Kill();
            foreach (var step in steps) step.Kill();
        }

        private protected override bool HasLostTarget => Array.Exists(steps, static step => step.HasLostTarget);

        // Asked of every running tween, often in a frame: no closure.
        private protected override bool Changes(EngineObject thing)
        {
            foreach (var step in steps)
                if (step.Changes(thing)) return true;

            return false;
        }

        // No call in a chain may be skipped, however long the frame was.
        private protected override void EndPass()
        {
            Show(1);
            if (!back) ShowSteps(steps, NotShown);
        }

        // Later steps are taken back before an earlier one is shown, and shown after it.
        static void ShowSteps(ReadOnlySpan<Tween> steps, float moment)
        {
            if (steps.IsEmpty) return;

            var first = steps[0];
            float rest = moment - first.Length;
            if (rest < 0) ShowSteps(steps[1..], NotShown);
            if (moment >= 0)
                first.ShowAt(moment);
            else
                first.TakeBack();
            if (rest >= 0) ShowSteps(steps[1..], rest);
        }
    }
}
