-- A mine near its end: all 20 shafts, storage and warehouse at level 250, two creatures in each shaft, amounts
-- of 30 digits. For the save of a game that has been started once; see README.md.

UPDATE idle_my_item SET item_my_level = 250, box_cash = '123456789012345678901234567891', box_cash_exp = '0'
    WHERE idle_item_id BETWEEN 1001 AND 3020;
UPDATE idle_my_item SET my_product_id = idle_item_id - 3000, c2 = idle_item_id - 2980
    WHERE idle_item_id BETWEEN 3001 AND 3020;
UPDATE idle_resources SET amount = '987654321098765432109876543217', amount_exp = '0' WHERE resid = 1001;
UPDATE resources SET amount = 5000 WHERE resid = 3;

INSERT INTO my_product (my_productid, productid, screenid, my_level)
    SELECT key + 1, value, (SELECT min(screenid) FROM screens), 250 FROM json_each('[
        2808, 2317, 2338, 2357, 2358, 2359, 2376, 2406, 2801, 2802, 2809, 2813, 2818, 2819, 2824, 2826, 2827, 2839,
        2844, 2854, 2856, 2862, 2864, 2865, 2866, 2869, 2892, 2987, 2988, 3008, 2348, 2847, 2861, 2870, 5895, 5933,
        5936, 2811, 2868, 2830]');
INSERT INTO my_fighter (my_productid, productid, fighter_level, ownership)
    SELECT my_productid, productid, my_level, 1 FROM my_product;
