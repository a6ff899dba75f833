namespace Platform;

// Tweens that run one after another.
public partial class Tween
{
    /// <summary>
    /// Runs the steps one after another. Each keeps its own ease, delay and OnEnd. The chain ends silently if any target is destroyed.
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

        // KillAll calls this for every running tween, so it avoids a closure.
        private protected override bool Affects(EngineObject other)
        {
            foreach (var step in steps)
                if (step.Affects(other)) return true;

            return false;
        }

        // Steps that ended after the last frame still have to call OnEnd.
        private protected override void EndPass()
        {
            Show(1);
            if (!back) ShowSteps(steps, NotShown);
        }

        // Later steps are undone before an earlier one is shown, and shown after it.
        static void ShowSteps(ReadOnlySpan<Tween> steps, float moment)
        {
            if (steps.IsEmpty) return;

            var first = steps[0];
            float rest = moment - first.Length;
            if (rest < 0) ShowSteps(steps[1..], NotShown);
            if (moment >= 0)
                first.ShowAt(moment);
            else
                first.Revert();
            if (rest >= 0) ShowSteps(steps[1..], rest);
        }
    }
}
