/*
 * Gathers passive skills of three kinds at each opening, leaves out those tied only to active
 * skills that aren't the role's, and gives the count to the base list. The base then calls Fill
 * for the rows and Choose for the selected one, and both read passiveSkillItemList by index. A
 * change in the role's passive skill record redraws from the same array, so grades and locks
 * change but the set of rows doesn't.
 */
namespace Vela.Client;

/// <summary>The passive skills that the role can have: its own, those of the jade and those of divine weapons.</summary>
public sealed class PassiveSkillView : SkillView
{
    PassiveSkillRegTpl[] passiveSkillItemList = [];

    public override void OnOpen(Args? args)
    {
        base.OnOpen(args);
        var table = TemplateManager.GetTemplateData<PassiveSkillRegData>();
        var others = OfOtherJobs();
        // A skill of another job stays in the list if the role already has a grade in it. The
        // array must be set before ShowList, which draws and selects row 0 at once.
        passiveSkillItemList =
        [
            .. new[] { PassiveSkillType.RoleSkill, PassiveSkillType.JadeSkill, PassiveSkillType.GodWeaponSkill }
                .SelectMany(type => table?.GetTplList(type) ?? []).Where(id => !others.Contains(id) || Role?.GetPassiveSkillLevel(UtilTools.IntParse(id)) > 0).Select(static id => PassiveSkillRegData.GetTpl(id)!),
        ];
        ShowList(passiveSkillItemList.Length);
        Follow(ShowAgain, Role?.passiveSkillRecordData);
    }

    /// <summary>What belongs to skills of other jobs alone would stay locked for ever.</summary>
    static HashSet<string> OfOtherJobs()
    {
        // A passive skill on both sides is kept: if a foreign skill has "1,2" and one of the
        // role's has "2,3", only "1" is left out.
        var byJob = (TemplateManager.GetTemplateData<SkillMainData>()?.GetAll() ?? []).ToLookup(static skill => Role?.IsMainRoleSkill(skill.ID) == true, CRoleObject.GetPassiveSkillsOf);
        return [.. byJob[false].SelectMany(static ids => ids).Except(byJob[true].SelectMany(static ids => ids))];
    }

    protected override void Fill(UICommonBind row, int index)
    {
        var skill = passiveSkillItemList[index];
        var level = Role?.GetPassiveSkillLevel(int.Parse(skill.ID)) ?? 0;
        BindIcon(row.Get<UIImage>("Img_SkillIcon1"), skill.sIcon);
        row.Write("Tex_SkillName1", GetString(skill.ID, StringType.PassiveSkillName));
        row.Write("Tex_Level", level > 0 ? Local("SkillGrade", level) : "");
        row.Show("Img_Lock", level == 0);
    }

    protected override void Choose(int index)
    {
        const string first = "001";
        var skill = passiveSkillItemList[index];
        BindIcon(Child<UIImage>("Img_SkillIcon1"), skill.sIcon);
        Write("Tex_Name", GetString(skill.ID, StringType.PassiveSkillName));
        // Shows the first grade's text whatever grade the role has: ID "12" reads "12001".
        Write("Tex_Dec", GetString(skill.ID + first, StringType.PassiveSkillDec));
        Write("Tex_Unlock_Dec", GetString(skill.ID, StringType.PassiveSkillUnlock));
    }
}
