/*
 * Builds an AnimatorController from plain data: a base layer, a hit layer and a wet layer. Make
 * turns each row of Slots into a base state and asks Ways for its transitions, while Flinch,
 * Shiver and Plea supply the keyed clips of the two upper layers. Those layers have an empty
 * "None" state and are entered from any state by triggers. In the keys the fourth number is the
 * time in seconds, as PoseSamples sorts them by W. Bones are named without a slash, so Rig can
 * search the whole figure for them; a missing one moves a detached part.
 */
namespace Vela.Engine;

/// <summary>
/// The one controller of all figures: 18 states whose empty clips each figure swaps for its own, and a layer above them
/// in which it flinches when it is hit.
/// </summary>
static class FigureController
{
    /// <summary>
    /// Each row is the state's name, the name of its clip and whether that clip loops. Ways knows
    /// "Idle" and "IdleFree" by these same strings and answers others with an empty list, so a
    /// state renamed here alone loses its transitions without any error. A clip that loops starts
    /// over when it is through, while the others hold their last pose, because PoseSamples.Write
    /// clamps their time to one round.
    /// </summary>
    static readonly (string State, string Clip, bool Loop)[] Slots =
    [
        ("Idle", "idle_def", true), ("Move", "move_def", true), ("Action", "action_def", false), ("ActionLoop", "actionloop_def", true),
        ("Die", "die_def", false), ("ActionSpec", "actionspec_def", false), ("IdleFree", "idlefree_def", false),
        ("Attack1", "attack1", false), ("Attack2", "attack2", false), ("Attack3", "attack3", false),
        ("Skill1", "skill1", false), ("Skill2", "skill2", false), ("Skill3", "skill3", false), ("Skill4", "skill4", false),
        ("Skill5", "skill5", false), ("Skill6", "skill6", false), ("Skill7", "skill7", false), ("Skill8", "skill8", false),
    ];

    /// <summary>
    /// Each call makes a new controller with new clips. Conditions name their parameters by string,
    /// so a trigger must be spelled alike in the list and in fromAny. HitNor and Splashing return
    /// to "None" through a transition with a set time; Pleading has none and its clip loops, so it
    /// lasts until Pleaded, or Splashing, leads away. "Time" is the one parameter without a kind
    /// here, and Ways compares it with 0.
    /// </summary>
    public static AnimatorController Make() => new()
    {
        name = "Figure",
        parameters = [new() { name = "HitNor", kind = ParameterKind.Trigger }, new() { name = "Splashing", kind = ParameterKind.Trigger },
            new() { name = "Pleading", kind = ParameterKind.Trigger }, new() { name = "Pleaded", kind = ParameterKind.Trigger }, new() { name = "Time" }],
        layers =
        [
            new()
            {
                // These clips are given only a name and a loop flag, no tracks. Ways leads Idle to
                // IdleFree once "Time" is above 0 and back again after .92, each with a fade of
                // .25. For the other sixteen states, such as "Attack1", it gives an empty list, so
                // this layer has no transition out of them and code must play the next state by
                // name, as PlayEvent does.
                name = "Base Layer",
                states = [.. Slots.Select(static s => new AnimatorState { name = s.State, clip = new() { name = s.Clip, loop = s.Loop }, transitions = Ways(s.State) })],
            },
            new()
            {
                name = "Hit Layer",
                weight = .5f,
                adds = true,
                states =
                [
                    new() { name = "None" },
                    new() { name = "HitNor", clip = Flinch(), transitions = [new() { to = "None", after = .7f }] },
                ],
                fromAny = [new() { to = "HitNor", fade = .03f, conditions = [new() { parameter = "HitNor" }] }],
            },
            new()
            {
                name = "Wet Layer",
                states = [new() { name = "None" }, new() { name = "Splashing", clip = Shiver(), transitions = [new() { to = "None", fade = .4f, after = .8f }] }, new() { name = "Pleading", clip = Plea() }],
                fromAny =
                [
                    new() { to = "Splashing", fade = .14f, conditions = [new() { parameter = "Splashing" }] },
                    new() { to = "Pleading", fade = .3f, conditions = [new() { parameter = "Pleading" }] },
                    new() { to = "None", fade = .3f, conditions = [new() { parameter = "Pleaded" }] },
                ],
            },
        ],
    };

    /// <summary>Who has stood for some "Time" does something else for a moment.</summary>
    static List<AnimatorTransition> Ways(string state) => state switch
    {
        "Idle" => [new() { to = "IdleFree", fade = .25f, conditions = [new() { parameter = "Time", test = AnimatorCondition.Test.Above, value = 0 }] }],
        "IdleFree" => [new() { to = "Idle", fade = .25f, after = .92f }],
        _ => [],
    };

    /// <summary>A blow throws it back, the upper body first and the head after it. It hangs there long enough to be seen, and stands again.</summary>
    static AnimationClip Flinch() => new()
    {
        name = "hit",
        length = .55f,
        tracks =
        [
            new() { path = "Bip001", position = [new(0), new(0, .14f, -.58f, .08f), new(0, -.1f, -.58f, .26f), new(0, 0, 0, .55f)], rotation = [new(0), new(-26, 0, 0, .08f), new(-22, 0, 0, .26f), new(0, 0, 0, .55f)] },
            new() { path = "Bip001 Spine", rotation = [new(0), new(-48, 20, 0, .07f), new(-44, 16, 0, .28f), new(8, -4, 0, .44f), new(0, 0, 0, .55f)] },
            new() { path = "Bip001 Head", rotation = [new(0), new(-44, 0, 16, .12f), new(-30, 0, 12, .3f), new(0, 0, 0, .55f)] },
        ],
    };

    /// <summary>Cold water: it draws its head in, lays both hands on it, and shivers.</summary>
    static AnimationClip Shiver() => new()
    {
        name = "splashing",
        length = 2,
        tracks =
        [
            new() { path = "Bip001 Spine", rotation = [new(14, 0, 0, 0)] },
            new() { path = "Bip001 Spine1", rotation = [new(6, 0, 0, 0), new(6, 7, 0, .35f), new(6, -7, 0, .55f), new(6, 7, 0, .75f), new(6, -7, 0, .95f), new(6, 5, 0, 1.15f), new(6, 0, 0, 1.4f)] },
            new() { path = "Bip001 Head", position = [new(0, .04f, .02f, 0)], rotation = [new(-6, 0, 0, 0)] },
            new() { path = "Bip001 R Clavicle", position = [new(.205f, .245f, 0, 0)] },
            new() { path = "Bip001 L Clavicle", position = [new(-.205f, .245f, 0, 0)] },
            new() { path = "Bip001 R UpperArm", rotation = [new(-46.1f, -98.3f, 163.5f, 0)] },
            new() { path = "Bip001 L UpperArm", rotation = [new(-46.1f, 98.3f, -163.5f, 0)] },
            new() { path = "Bip001 R Forearm", rotation = [new(-109.3f, 0, 0, 0)] },
            new() { path = "Bip001 L Forearm", rotation = [new(-109.3f, 0, 0, 0)] },
            new() { path = "Bip001 R Hand", rotation = [new(5.8f, 76.3f, -.7f, 0)] },
            new() { path = "Bip001 L Hand", rotation = [new(5.8f, -76.3f, .7f, 0)] },
        ],
    };

    /// <summary>Folded hands before the chest, and a head that looks up from below.</summary>
    static AnimationClip Plea() => new()
    {
        name = "pleading",
        length = 3,
        loop = true,
        tracks =
        [
            new() { path = "Bip001 Spine", rotation = [new(9, 0, 0, 0), new(11, 0, 0, 1.5f), new(9, 0, 0, 3)] },
            new() { path = "Bip001 Head", rotation = [new(-4, 0, 7, 0), new(-8, 0, 7, 1.5f), new(-4, 0, 7, 3)] },
            new() { path = "Bip001 R UpperArm", rotation = [new(-18, -29, 10, 0)] },
            new() { path = "Bip001 L UpperArm", rotation = [new(-20, 23, -6, 0)] },
            new() { path = "Bip001 R Forearm", rotation = [new(-102, -26, 0, 0)] },
            new() { path = "Bip001 L Forearm", rotation = [new(-94, 28, 0, 0)] },
        ],
    };
}
