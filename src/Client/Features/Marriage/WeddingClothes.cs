/*
 * Builds the wedding look for a sex and job: the usual avatar, with hair and body replaced by what
 * the MarriedRes setting names.
 */
using Look = Vela.Client.AssemblerControl.AssembleRoleForCustom;

namespace Vela.Client;

/// <summary>What two wear when they marry.</summary>
static class WeddingClothes
{
    const int JobsPerSex = 10;

    /// <summary>None for a kind that there isn't.</summary>
    /// <param name="job">Rebirths don't count.</param>
    public static Look? Of(int sex, int job)
    {
        // Job 23 becomes 3.
        job %= JobsPerSex;
        if (RoleConfigData.GetTemplate(sex, job) is not { } kind || AvatarData.GetTpl(kind.Avatar) is not { } row)
            return null;
        // Semicolons part the jobs, commas the pieces: in "1,2;3,4" job 2 gets 3 for hair and 4
        // for body. A missing entry or unknown resource leaves the avatar's own.
        var clothes = GameConfigManager.GetStrVal("MarriedRes").Split(';').ElementAtOrDefault(job - 1)?.Split(',') ?? [];
        ushort Worn(int part, ushort otherwise) => clothes.ElementAtOrDefault(part) is { Length: > 0 } id &&
            TemplateManager.GetTemplateData<ResourceConfigData>()?.GetTemplate((ushort)UtilTools.IntParse(id)) is { } resource ? (ushort)resource.Resource : otherwise;
        return new()
        {
            sex = sex, job = job, hudOffset = row.Hud, boneId = row.Bone, faceId = row.Face, hairId = Worn(0, row.Hair), clothId = Worn(1, row.Body),
        };
    }
}
