namespace G4;

/// <summary>What one figure of a troop on the map is made from.</summary>
public sealed class G4SoldierInfo
{
    /// <summary>Its number in the formation.</summary>
    public int index;

    /// <summary>The row of a soldier, and its kind; 0 for all others.</summary>
    public int id, soldierType;

    /// <summary>How many of that kind strike at once when it strikes alone.</summary>
    public int max_atk_count;

    /// <summary>The name of its pictures.</summary>
    public string path = "";

    /// <summary>How large they are beside those of others of its rank.</summary>
    public float scale = 1;

    /// <summary>Seconds from an order to strike to the blow.</summary>
    public float atkDelay;

    /// <summary>
    /// Act sets, of which chance chooses one each time: of its own blow, its fall, its troop's blow, and a blow that it takes.
    /// </summary>
    public List<string> normal_atk_skill_act = [], dead_skill_act = [], troop_atk_skill_act = [], troop_under_atk_act = [];
}
