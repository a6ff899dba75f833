namespace G4;

/// <summary>What one figure of a troop on the map is made from.</summary>
public sealed class G4SoldierInfo
{
    /// <summary>Its number in the formation.</summary>
    public int index;

    /// <summary>The row of a soldier; 0 for all others.</summary>
    public int id;

    /// <summary>The kind of a soldier; 0 for all others.</summary>
    public int soldierType;

    /// <summary>How many of that kind strike at once when it strikes alone.</summary>
    public int max_atk_count;

    /// <summary>The name of its pictures.</summary>
    public string path = "";

    /// <summary>How large they are beside those of others of its rank.</summary>
    public float scale = 1;

    /// <summary>Seconds from an order to strike to the blow.</summary>
    public float atkDelay;

    /// <summary>The act sets of its own blow. Chance chooses one each time, as from the lists below.</summary>
    public List<string> normal_atk_skill_act = [];

    /// <summary>The act sets of its fall.</summary>
    public List<string> dead_skill_act = [];

    /// <summary>The act sets that its whole troop plays as it strikes.</summary>
    public List<string> troop_atk_skill_act = [];

    /// <summary>The act sets of a blow that it takes.</summary>
    public List<string> troop_under_atk_act = [];
}
