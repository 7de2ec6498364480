/*
 * Lists the job's active skills and lets the player lay them on six places. A click on a row sets
 * _chosen and shows its details; a click on a place then goes through Put, which checks, changes
 * _slots, saves them and refreshes the main screen. OnOpen reads the slots and the skills before
 * the list is built, because Fill and Choose look skills up by row index.
 */
namespace Vela.Client;

/// <summary>The active skills of the role's job, and the places on the main screen for them.</summary>
public sealed class ActiveSkillView : SkillView
{
    const int Places = 6, MillisecondsInSecond = 1000;
    const string noneImg = "common_jineng_02_cd01";

    /// <summary>
    /// In the reverse order of SkillsOfJob; a row's index points into this array.
    /// </summary>
    SkillMainTpl[] activeSkillItemList = [];
    SkillMainTpl? _chosen;
    /// <summary>
    /// Skill ids by place. It may hold fewer than six, and an empty text is a free place.
    /// </summary>
    string[] _slots = [];

    public override void OnInit()
    {
        base.OnInit();
        for (var i = 0; i < Places; i++)
        {
            // Each handler needs its own copy: the loop variable is shared, and every button would
            // otherwise pass 6.
            var at = i;
            BindButton(Place(i).Get<Button>(), () => Put(at));
        }
    }

    SceneObject Place(int index) => Child($"UIToggle{index + 1}");

    public override void OnOpen(Args? args)
    {
        base.OnOpen(args);
        if (Role is not { } role)
            return;
        _slots = SkillSlots.Read(role.mstrUid, role.job);
        activeSkillItemList = [.. SkillsOfJob().Reverse()];
        ShowList(activeSkillItemList.Length);
        Follow(ShowAgain, Learned.Changes);
    }

    protected override void Fill(UICommonBind row, int index)
    {
        var skill = activeSkillItemList[index];
        BindIcon(row.Get<UIImage>("Img_SkillIcon1"), skill.sIcon);
        row.Write("Tex_SkillName1", GetString(skill.ID, StringType.SkillName));
        row.Write("Tex_SkillDec2", GetString(skill.ID, StringType.SkillDecs));
        row.Write("Tex_SkillDec3", Local("SkillRest", skill.CoolDownTime / MillisecondsInSecond));
        row.Show("Img_Lock", !Learned.IsUnLock(skill.ID));
    }

    protected override void Choose(int index)
    {
        const int first = 1;
        _chosen = activeSkillItemList[index];
        BindIcon(Child<UIImage>("Img_SkillIcon1"), _chosen.sIcon);
        Write("Tex_Name", GetString(_chosen.ID, StringType.SkillName));
        var text = GetString(_chosen.ID, StringType.SkillDecc);
        // A skill not yet learned has no level and is described at level 1. If no such description
        // is found, the plain text is shown.
        Write("Tex_Dec", TemplateManager.GetTemplateData<SkillUpgradeClientData>()?.GetSkillDec(_chosen.ID, Math.Max(Learned.GetSkillById(_chosen.ID)?.level ?? 0, first), text) ?? text);
        ShowSlots();
    }

    void ShowSlots()
    {
        for (var i = 0; i < Places; i++)
        {
            // A place beyond the array counts as free and gets the empty picture, with neither
            // lock nor selection.
            var skill = _slots.ElementAtOrDefault(i) ?? "";
            var place = Place(i);
            BindIcon(place.FindChild<UIImage>("Background/Img_SkillIcon1"), SkillMainData.GetTpl(skill)?.sIcon ?? noneImg);
            place.FindChild("Lock")!.SetActive(skill.Length > 0 && !Learned.IsUnLock(skill));
            place.FindChild("Select")!.SetActive(skill.Length > 0 && skill == _chosen?.ID);
            // Before a skill is chosen the places look ready; afterwards they show whether that
            // skill is learned.
            place.Get<Button>()!.ShowReady(_chosen is null || Learned.IsUnLock(_chosen.ID));
        }
    }

    /// <summary>Lays the chosen skill on a place. Only skills that the role has learned can be moved.</summary>
    void Put(int place)
    {
        if (_chosen is null || Role is not { } role)
            return;
        // The place must exist, and both the chosen skill and the one lying there must be learned;
        // otherwise nothing moves.
        if (!Learned.IsUnLock(_chosen.ID) || place >= _slots.Length || !Learned.IsUnLock(_slots[place]))
        {
            SystemText.ShowNoneSystemText(PassiveSkillRules.Locked, null);
            return;
        }
        // The array is changed first, then saved, and only then is the main screen told to set up
        // its slots.
        SkillSlots.Put(_slots, place, _chosen.ID);
        Config.SetSkillSlot(role.mstrUid, _slots);
        role.mPlayerMainPanel.Alive()?.InitSkillSlot();
        ShowSlots();
    }
}
