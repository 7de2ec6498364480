/*
 * Sends a random word or number to HurtTextPanel every fifth of a second, from a random transform
 * below emitterRoot. FirstFrame collects these places, and StartEmit starts the endless loop that
 * draws from them.
 */
namespace Vela.Client;

/// <summary>Lets numbers rise from many places, to see how they look together.</summary>
public sealed class HurtEmitManager : Script
{
    public enum TargetType { All, Self, Other }

    const float Pause = .2f;
    const int Highest = 20_000;

    readonly List<Transform> emitters = [];
    Routine? _emits;

    /// <summary>Numbers rise from what is below it.</summary>
    [Authored] public Transform? emitterRoot { get; set; }
    /// <summary>
    /// Needs at least one entry, as Emit picks from it by index in each round.
    /// </summary>
    public EHIT_TYPE[] hitTypes { get; set; } = [EHIT_TYPE.HIT_TYPE_MISS, EHIT_TYPE.HIT_TYPE_CRIT];
    [Authored] public TargetType targetType { get; set; }

    protected override void FirstFrame()
    {
        emitterRoot.Alive()?.sceneObject.GetAll(emitters, children: true);
        emitters.Remove(emitterRoot!);
    }

    /// <summary>
    /// A second call starts nothing, because _emits stays set.
    /// </summary>
    public void StartEmit() => _emits ??= StartRoutine(Emit());

    IEnumerator Emit()
    {
        for (; ; )
        {
            var kind = hitTypes[Chance.Range(0, hitTypes.Length)];
            var text = kind switch { EHIT_TYPE.HIT_TYPE_MISS => "闪避", EHIT_TYPE.HIT_TYPE_CRIT => "暴击", _ => Chance.Range(0, Highest).ToString() };
            // && binds before ||: All tosses a coin, while Other never gives the role.
            var isRole = targetType == TargetType.Self || targetType == TargetType.All && Chance.Range(0, 2) == 1;
            if (emitters.Count > 0)
                UIManager.GetPanelScript<HurtTextPanel>()?.AddHurtInfo(text, kind, emitters[Chance.Range(0, emitters.Count)], isRole);
            // Stands outside the test above, so that the endless loop also pauses when there are
            // no emitters.
            yield return Yielders.GetWaitForSeconds(Pause);
        }
    }
}
