/*
 * Numbers the properties in one unbroken run from 12211001 to 12211097. Only the first member has
 * a written value, and each later one is the value before it plus one. Inserting, removing or
 * moving a member renumbers everything behind it without a compile error, so a new property
 * belongs at the end.
 */
namespace Config;

/// <summary>Properties that a buff can change. The ids are consecutive, so the order matters.</summary>
public enum BuffProperty
{
    /// <summary>
    /// Zero isn't a member, so a default value of this type matches none of the names.
    /// </summary>
    bp_food = 12211001, bp_steel, bp_food_max, bp_steel_max, bp_store_food, bp_store_steel, bp_injured_soldier_number, bp_healing_speed,
    bp_soldier_training_cost, bp_city_def_weapon, bp_city_def_weapon_speed, bp_city_def_weapon_tr_num, bp_infantry_attack,
    /// <summary>
    /// Attack, defense and hp list the four soldier kinds in the same order, so a kind moves by 4
    /// between them: infantry is 12211013, 12211017 and 12211021.
    /// </summary>
    bp_archert_attack, bp_cavalry_attack, bp_siege_car_attack, bp_infantry_defense, bp_archer_defense, bp_cavalry_defense,
    bp_siege_car_defense, bp_infantry_hp, bp_archer_hp, bp_cavalry_hp, bp_siege_car_hp, bp_all_soldier_speed, bp_gather_speed,
    bp_technology_gather_food, bp_technology_gather_uranium, bp_technology_gather_oil, bp_technology_gather_steel,
    bp_technology_gather_energy, bp_technology_gather_vm, bp_troop_load, bp_building_upgrade, bp_study_speed, bp_stamina_restore_speed,
    bp_mining_car_protected, bp_max_city_defense, bp_guard_attack, bp_attack_tank, bp_attack_aircraft, bp_guard_defense_add,
    bp_city_soldier_attack, bp_transform_wounded, bp_sentinel_tower_attack, bp_sentinel_tower_hp, bp_sentinel_tower_attack_speed,
    bp_cavalry_make_hurt, bp_cavalry_be_make_hurt, bp_infantry_make_hurt, bp_infantry_be_make_hurt, bp_siege_car_make_hurt,
    bp_siege_be_make_hurt, bp_aircraft_make_hurt, bp_aircraft_be_make_hurt, bp_city_shield, bp_anti_scout, bp_troop_mirror,
    bp_infantry_training_speed, bp_archer_training_speed, bp_cacalry_training_speed, bp_siege_car_training_speed, bp_transport_tax,
    /// <summary>
    /// The order differs from the training speeds: siege car comes first here, 12211065, but last
    /// there, 12211062. No fixed offset links the two groups.
    /// </summary>
    bp_transport_load, bp_siege_car_training_num, bp_infantry_training_num, bp_cavaltry_training_num, bp_archer_training_num,
    bp_soldier_training_num, bp_military_queue, bp_leader_ship, bp_reinforce_number, bp_rally_number, bp_action_force_restore_speed,
    bp_scout_march_speed, bp_help_count, bp_help_time_reduce, bp_energy_garge_max_abs, bp_energy_recover_speed_abs,
    bp_energy_recover_speed_pct, bp_war_fever, bp_bar_gift_perday_abs, bp_food_inc_from_gather_uranium, bp_iron_inc_from_gather_uranium,
    bp_x_inc_from_gather_uranium, bp_x_limit_inc_from_gather_uranium, bp_season_x_inc, bp_season_food_inc, bp_season_iron_inc,
    bp_season_cd_inc, bp_season_chest_inc, bp_convoy_spd, bp_spd_to_uranium, bp_pve_damage, bp_alliance_member_number, bp_ap_limit,
    bp_repair_consumption_pct,
}
