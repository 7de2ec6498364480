/*
 * Shows the chosen pet's pills in two sets of places, by quality, and lets the player put pills
 * in, raise them or take them out. ShowPills opens each place with its row and its actions. A tap
 * comes to OnSelectPetPill, which marks a filled place or offers pills for the free one, and PutIn
 * checks the choice before it asks the server.
 */
namespace Vela.Client;

public partial class PetPanel // the pills that make its skills better
{
    const int Pills = 711;
    const int TooYoungForPills = 19519, NotStrongEnough = 19517, TooStrong = 19518, NoSuchSkill = 19554;

    PetPillItem[] PillAItems = [], PillItems = [];

    void InitPills()
    {
        PillAItems = Slots<PetPillItem>(bind_Pill, "gameObject_PillA", PetRules.StrongPills);
        PillItems = Slots<PetPillItem>(bind_Pill, "gameObject_Pill", PetRules.OtherPills);
    }

    void ShowPills(PetData pet)
    {
        ShowPills(pet, PillAItems, quality: 1);
        ShowPills(pet, PillItems, quality: 2);
    }

    /// <summary>The first free place offers to take one. Of the second kind there may be rows only for pills that are in: then it is the place after them.</summary>
    void ShowPills(PetData pet, PetPillItem[] slots, int quality)
    {
        var rows = pet.PetPills.GetValueOrDefault(quality)?.Values.ToArray() ?? [];
        // Gives -1 when no row is empty, which matches no place. For the second kind it becomes
        // the number of rows: with 3 pills in, the place at index 3 offers to take one, and with
        // all places filled none does.
        var free = Array.FindIndex(rows, static row => row.PetPillID.Length == 0);
        if (free < 0 && quality == 2)
            free = rows.Length;
        for (var i = 0; i < slots.Length; i++)
        {
            var param = new PetPillParam { petData = pet, pillQuality = quality, canAddPill = i == free, onClick = OnSelectPetPill };
            if (rows.ElementAtOrDefault(i) is { } row)
            {
                (param.pillIndex, param.pillID, param.pillLevel) = (row.PetPillIndex, row.PetPillID, row.PetPillLevel);
                param.itemInfo = row.PetPillID.Length > 0 ? UtilsItem.GetItemInfo(row.PetPillID, 0) : null;
                param.icon = PetSkills.GetPetSkillIcon(pet.GetSkillIDMatchPill(row.PetPillID) ?? "");
                param.onUpgrade = () => MessageHandler.OnRequestPillUpgrade(pet.index, row.PetPillIndex);
                param.onDesert = () => DesertPill(pet, row);
            }
            // Places without a row are opened too, so that they drop the pill of the pet shown
            // before.
            slots[i].Open([param]);
        }
    }

    public void OnSelectPetPill(PetPillItem item)
    {
        // The mark goes over both sets, so only one pill is selected among them all. An empty
        // place that is not the free one ignores the tap.
        if (item.data is { pillID.Length: > 0 })
            foreach (var slot in (PetPillItem[])[.. PillAItems, .. PillItems])
                slot.IsSelect = slot == item;
        else if (item.data is { canAddPill: true } place)
            FastUsePanel.ShowFastUsePanel(Pills, ForChosen((pet, pill, _) => PutIn(pet, pill, place)), 1, Local("81"), Local("82"), "");
    }

    static void PutIn(PetData pet, string pill, PetPillParam place)
    {
        UIManager.HidePanel(nameof(FastUsePanel)); // the place may be taken now
        if (pet.petLevel < GameConfigManager.GetIntVal("PillLeastLv"))
            SystemText.ShowNoneSystemText(TooYoungForPills, [GameConfigManager.GetIntVal("PillLeastLv")]);
        else if (PetAlchemicData.GetTpl(UtilTools.IntParse(pill))?.Color != place.pillQuality)
            SystemText.ShowNoneSystemText(place.pillQuality == 1 ? NotStrongEnough : TooStrong, null);
        else if (pet.GetSkillIDMatchPill(pill) is null)
            SystemText.ShowNoneSystemText(NoSuchSkill, null);
        else
            MessageHandler.OnRequestPillInlay(pet.index, place.pillIndex, pill);
    }

    /// <summary>Some of what went into it comes back.</summary>
    static void DesertPill(PetData pet, PetPillRecordItem pill)
    {
        // The cast drops the fraction: a share of 0.5 of 3 gives 1, and of 1 gives 0, for which
        // the question has a text without a number. A level without a row counts as 0.
        var returned = (int)(GameConfigManager.GetFloatVal("PillForget") * (PetAlchemicUpgradeData.GetTpl((byte)pill.PetPillLevel)?.TotalNum ?? 0));
        Ask("112", returned < 1 ? Local("115") : Local("113", returned), pet, index => MessageHandler.OnRequestPillDesert(index, pill.PetPillIndex));
    }
}
