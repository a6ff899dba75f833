namespace Public;

public static partial class UIHelper
{
    /// <summary>Returns a random index, with a probability proportional to its weight; -1 if all weights are 0.</summary>
    public static int RandomByWeight(IReadOnlyList<int> weights)
    {
        int sum = weights.Sum();
        if (sum <= 0) return -1;

        int left = PseudoRandom.Range(0, sum);
        int index = 0;
        while (left >= weights[index])
        {
            left -= weights[index];
            index++;
        }

        return index;
    }
}
