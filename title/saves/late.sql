-- A mine near its end: all 24 shafts, storage and warehouse at level 250, two creatures in each shaft, boxes of 30
-- digits, cash of 60. For the save of a game that has been started once; see README.md.

-- Creatures, goals and mine of an earlier game go.
DELETE FROM my_product;
DELETE FROM my_fighter;
DELETE FROM my_goal;
UPDATE idle_my_item SET item_my_level = iif(idle_item_id BETWEEN 3001 AND 3024, -1, 1), my_product_id = 0,
    box_cash = '0', box_cash_exp = '0', c2 = '0', c3 = '0', c4 = '0', c5 = '0';

UPDATE idle_my_item SET item_my_level = 250, box_cash = '123456789012345678901234567891', box_cash_exp = '0'
    WHERE idle_item_id BETWEEN 1001 AND 3024;
UPDATE idle_my_item SET my_product_id = idle_item_id - 3000, c2 = idle_item_id - 2976
    WHERE idle_item_id BETWEEN 3001 AND 3024;
UPDATE idle_resources SET amount = '987654321098765432109876543217987654321098765432109876543217', amount_exp = '0' WHERE resid = 1001;
UPDATE resources SET amount = 5000 WHERE resid = 3;

-- Each list below: a creature's kind, power, attack, defence, health and speed at level 1, as in fighter_info.csv. The sums
-- add 249 levels of fighter_update.csv. The first six creatures are the team of both campaigns.
INSERT INTO my_fighter (my_productid, productid, fighter_level, power, attack, defence, health, speed, ownership, team_info)
    SELECT key + 1, value ->> 0, 250, (value ->> 1) + 3 * 249, (value ->> 2) + 249, (value ->> 3) + 2 * 249,
        (value ->> 3) + (value ->> 4) + 8 * 249, (value ->> 5) + 249, 1,
        iif(key < 6, printf('1,1,%d;2,1,%d', key + 1, key + 1), '0')
    FROM json_each('[
        [2808,32,14,18,55,54], [2317,31,13,19,59,64], [2338,31,12,23,66,42], [2357,30,13,18,55,68], [2358,28,10,21,69,46],
        [2359,30,13,19,60,60], [2376,32,12,23,64,48], [2406,30,13,17,56,64], [2801,28,10,22,67,52], [2802,31,14,18,56,50],
        [2809,31,12,23,65,44], [2813,31,13,18,54,70], [2818,28,10,21,68,48], [2819,32,14,18,55,56], [2824,29,13,18,61,56],
        [2826,30,13,17,55,66], [2827,29,10,22,67,54], [2839,31,14,18,56,52], [2844,30,13,19,59,62], [2854,31,12,22,67,40],
        [2856,28,11,22,68,50], [2862,32,14,19,55,58], [2864,30,13,19,61,58], [2865,32,12,23,65,46], [2866,30,13,17,57,62],
        [2869,32,14,18,56,54], [2892,31,13,19,59,64], [2987,31,12,23,67,42], [2988,31,13,18,55,68], [3008,28,11,21,70,46],
        [2348,30,13,19,61,60], [2847,32,12,23,65,48], [2861,30,13,17,56,64], [2870,29,11,22,68,52], [5895,32,14,18,58,50],
        [5933,32,12,23,67,44], [5936,31,14,18,55,70], [2811,28,11,22,70,48], [2868,32,14,19,56,56], [2830,30,13,19,62,56],
        [2806,31,14,18,56,66], [2990,29,11,22,68,54], [2817,32,14,18,57,52], [2831,31,13,20,61,62], [2822,32,12,23,68,40],
        [2841,29,11,22,70,50], [3002,33,14,19,56,58], [5900,31,13,19,62,58]]');
INSERT INTO my_product (my_productid, productid, screenid, my_level)
    SELECT my_productid, productid, (SELECT min(screenid) FROM screens), fighter_level FROM my_fighter WHERE ownership = 1;

-- The guide has nothing more to tell this player.
INSERT INTO my_goal (goal_id, goal_current_step, goal_status)
    SELECT value, 1, 3 FROM json_each('[1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14]');
