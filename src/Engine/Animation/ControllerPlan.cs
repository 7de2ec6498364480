/*
 * Turns the names in a controller into array indexes once, so that AnimatorRun can follow
 * transitions without comparing strings. Targets are looked up within their own layer, parameters
 * across the whole controller. Layers and states keep their authored object in Own, from which
 * AnimatorRun reads speed, clip and blending as it plays.
 */
namespace Vela.Engine;

/// <summary>A controller with all names looked up.</summary>
sealed class ControllerPlan
{
    public readonly record struct Condition(int Parameter, AnimatorCondition.Test Test, float Value);
    public sealed record Transition(int To, float Fade, float After, Condition[] Conditions, bool TakesTrigger);
    public sealed record State(AnimatorState Own, int Hash, Transition[] Transitions);
    public sealed record Layer(AnimatorLayer Own, State[] States, Transition[] FromAny);

    public readonly AnimatorParameter[] Parameters;
    /// <summary>
    /// In the order of Parameters, so an index into one fits the other.
    /// </summary>
    public readonly int[] ParameterHashes;
    public readonly Layer[] Layers;
    /// <summary>All clips, each once.</summary>
    public readonly AnimationClip[] Clips;

    public ControllerPlan(AnimatorController controller)
    {
        // Has to be set before Layers, because Transitions looks up its conditions here.
        Parameters = [.. controller.parameters];
        ParameterHashes = Array.ConvertAll(Parameters, static p => p.Hash);
        Layers = [.. controller.layers.Select(l => new Layer(l,
            [.. l.states.Select(s => new State(s, Animator.Hash(s.name), Transitions(s.transitions, l)))], Transitions(l.fromAny, l)))];
        Clips = [.. controller.layers.SelectMany(static l => l.states).Select(static s => s.clip).OfType<AnimationClip>().Distinct()];

        Transition[] Transitions(List<AnimatorTransition> list, AnimatorLayer layer)
        {
            var transitions = new List<Transition>();
            foreach (var t in list)
            {
                var to = layer.states.FindIndex(s => s.name == t.to);
                var conditions = t.conditions.ConvertAll(c => new Condition(Array.FindIndex(Parameters, p => p.name == c.parameter), c.test, c.value));
                // One missing name drops the whole way, so the indexes in those that remain can be
                // used unchecked. Of equal names, the first counts.
                if (to < 0 || conditions.Exists(static c => c.Parameter < 0))
                    Log.Error($"[Animator] {controller.name}, {layer.name}: a way to {t.to} names a state or parameter that isn't there.");
                else
                    transitions.Add(new(to, t.fade, t.after, [.. conditions], conditions.Exists(c => Parameters[c.Parameter].kind == ParameterKind.Trigger)));
            }
            return [.. transitions];
        }
    }
}
