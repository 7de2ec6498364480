namespace Vela.Engine;

/// <summary>
/// The one controller of all figures: 18 states whose empty clips each figure swaps for its own, and a layer above them
/// in which it flinches when it is hit.
/// </summary>
static class FigureController
{
    static readonly (string State, string Clip, bool Loop)[] Slots =
    [
        ("Idle", "idle_def", true), ("Move", "move_def", true), ("Action", "action_def", false), ("ActionLoop", "actionloop_def", true),
        ("Die", "die_def", false), ("ActionSpec", "actionspec_def", false), ("IdleFree", "idlefree_def", false),
        ("Attack1", "attack1", false), ("Attack2", "attack2", false), ("Attack3", "attack3", false),
        ("Skill1", "skill1", false), ("Skill2", "skill2", false), ("Skill3", "skill3", false), ("Skill4", "skill4", false),
        ("Skill5", "skill5", false), ("Skill6", "skill6", false), ("Skill7", "skill7", false), ("Skill8", "skill8", false),
    ];

    public static AnimatorController Make() => new()
    {
        name = "Figure",
        parameters = [new() { name = "HitNor", kind = ParameterKind.Trigger }, new() { name = "Splashing", kind = ParameterKind.Trigger }, new() { name = "Time" }],
        layers =
        [
            new()
            {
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
                    new() { name = "Splashing", clip = Shiver(), transitions = [new() { to = "None", after = .9f }] },
                ],
                fromAny = [new() { to = "HitNor", fade = .03f, conditions = [new() { parameter = "HitNor" }] }, new() { to = "Splashing", fade = .05f, conditions = [new() { parameter = "Splashing" }] }],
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

    /// <summary>The upper body goes back and the head after it.</summary>
    static AnimationClip Flinch() => new()
    {
        name = "hit",
        length = .4f,
        tracks =
        [
            new() { path = "Bip001 Spine", rotation = [new(0), new(-24, 10, 0, .08f), new(6, -2, 0, .25f), new(0, 0, 0, .4f)] },
            new() { path = "Bip001 Head", rotation = [new(0), new(-30, 0, 8, .12f), new(0, 0, 0, .4f)] },
        ],
    };

    /// <summary>Cold water: it ducks, wipes its face and shakes its head.</summary>
    static AnimationClip Shiver() => new()
    {
        name = "splashing",
        length = 1.8f,
        tracks =
        [
            new() { path = "Bip001 Spine", rotation = [new(0), new(44, 0, 0, .12f), new(36, 8, 0, .5f), new(30, -8, 0, .8f), new(0, 0, 0, 1.8f)] },
            new() { path = "Bip001 Head", rotation = [new(0), new(36, 0, 0, .14f), new(20, 50, 0, .45f), new(20, -50, 0, .65f), new(16, 50, 0, .85f), new(12, -50, 0, 1.05f), new(0, 0, 0, 1.8f)] },
            new() { path = "Bip001 R UpperArm", rotation = [new(0), new(-150, 0, 0, .16f), new(-130, 0, 0, .7f), new(0, 0, 0, 1.6f)] },
            new() { path = "Bip001 L UpperArm", rotation = [new(0), new(-150, 0, 0, .16f), new(-130, 0, 0, .7f), new(0, 0, 0, 1.6f)] },
            new() { path = "Bip001 R Forearm", rotation = [new(0), new(-130, 0, 0, .16f), new(-120, 0, 0, .9f), new(0, 0, 0, 1.7f)] },
            new() { path = "Bip001 L Forearm", rotation = [new(0), new(-90, 0, 0, .16f), new(-80, 0, 0, .9f), new(0, 0, 0, 1.7f)] },
        ],
    };
}
