namespace Vela.Client;

/// <summary>
/// Which skill lies on which button of the main screen, from the first after the attack on; "" where there is none. The player's
/// order stays on this device.
/// </summary>
public static class SkillSlots
{
    const int FirstKey = (int)CustomKeyCode.Skill1;

    /// <summary>The player's order, with a place for each skill that came later. Without one, it is that of the job.</summary>
    public static string[] Read(string uid, int job)
    {
        var usual = Usual(job);
        var saved = Config.GetSkillSlot(uid);
        var slots = saved.Length > 0 ? Complete(saved.Split(','), usual, OfJob(job)) : usual;
        if (saved.Length == 0)
            Config.SetSkillSlot(uid, slots);
        return slots;
    }

    static IEnumerable<string> OfJob(int job) => TemplateManager.GetTemplateData<SkillMainData>()?.GetSkillIdListByJob(job) ?? [];

    static string[] Usual(int job)
    {
        var byKey = OfJob(job).Reverse().DistinctBy(static id => SkillMainData.GetTpl(id)!.KeyCode).ToArray();
        var slots = new string[byKey.Select(static id => SkillMainData.GetTpl(id)!.KeyCode - FirstKey + 1).DefaultIfEmpty().Max()];
        Array.Fill(slots, "");
        foreach (var id in byKey)
            slots[SkillMainData.GetTpl(id)!.KeyCode - FirstKey] = id;
        return slots;
    }

    /// <summary>Takes skills out that aren't the role's, and puts those in that are missing where there is room: on their usual place if that is free.</summary>
    /// <param name="known">All that the job has: of two for one key the player may prefer the other.</param>
    internal static string[] Complete(IEnumerable<string> saved, string[] usual, IEnumerable<string> known)
    {
        var slots = new List<string>();
        foreach (var id in saved)
            slots.Add(known.Contains(id) && !slots.Contains(id) ? id : "");
        while (slots.Count < usual.Length)
            slots.Add("");
        foreach (var (at, id) in usual.Index())
            if (id.Length > 0 && !slots.Contains(id) && (slots[at].Length == 0 ? at : slots.IndexOf("")) is >= 0 and var free)
                slots[free] = id;
        return [.. slots];
    }

    /// <summary>Lays a skill on a place. The one that was there goes where the new one comes from.</summary>
    public static void Put(string[] slots, int at, string skill)
    {
        if (Array.IndexOf(slots, skill) is >= 0 and var before)
            slots[before] = slots[at];
        slots[at] = skill;
    }
}
